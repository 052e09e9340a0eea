import { createApp, watch } from 'vue'
import { accountKeptKeys, accountPages } from './account/pages'
import { appointmentPages } from './appointments/pages'
import { approvalPages } from './approvals/pages'
import { attendancePages } from './attendance/pages'
import App from './core/app/app.vue'
import { followOthersChanges } from './core/changes'
import { launchKeptKeys, storeOpeningScene } from './core/app/launch-scene'
import { setupDebugConsole } from './core/debug-console'
import { createEnvironment } from './core/environment'
import { awaitFrameSignIn } from './core/session/frame-sign-in'
import { reloadAtMidnight } from './core/new-day'
import { readOldVersionMarker } from './core/old-version-marker'
import { createMessage } from './runtime/message'
import { createMetadata } from './core/metadata/store'
import { createMonitor } from './core/monitor/monitor'
import { followSafeArea } from './core/phone/safe-area'
import { waitForPhone } from './core/phone/wait-for-phone'
import { createRequestClient } from './core/request/client'
import { isCancelled } from './core/request/failure'
import { requestKeptKeys } from './core/request/send-once'
import { createGuards } from './core/router/guards'
import { definePages, type PageEntries } from './core/router/page-entries'
import { provideOpenings } from './core/router/openings'
import { createRouter } from './core/router/router'
import { nameOfPath, type PageName } from './core/router/routes'
import { provideServices } from './core/services'
import { createSession } from './core/session/session'
import { createSocket } from './core/socket'
import { setting } from './core/settings'
import { getQueryVariable, readStartMerchantId, normalizeStartUrl } from './core/start-address'
import { createStorage } from './core/storage'
import { chooseStartEdition } from './core/theme/start-edition'
import { createTheme } from './core/theme/theme'
import { createWecom } from './core/wecom/context'
import { customerDetailPages } from './customer-detail/pages'
import { customerPages } from './customers/pages'
import { dashboardKeptKeys, dashboardPages } from './dashboard/pages'
import { dynamicsPages } from './dynamics/pages'
import { phasePlanPages } from './phase-plans/pages'
import { invitationPages } from './invitations/pages'
import { wechatPages } from './wechat/pages'
import { openings } from './openings'
import { serviceLogKeptKeys } from './service-logs/kept-keys'
import { serviceLogPages } from './service-logs/pages'
import { stockPages } from './stock/pages'
import { targetKeptKeys, targetPages } from './targets/pages'
import { wecomToolPages } from './wecom-tools/pages'
import { readShowOptions, watchApp } from './runtime/app-events'
import { enableMouseDragging } from './runtime/mouse-drag'
import { keepAboveKeyboard } from './runtime/keyboard'
import { markKeyboardUse } from './runtime/layer-focus'
import { preloadPages, startPages } from './runtime/pages'
import { topPage } from './runtime/stack'
import { loadWhenIdle } from './kit/layer/layer-on-demand'
import { fitWindow } from './runtime/units'
import './styles/tokens.css'
import './styles/base.css'

const pages: Required<PageEntries> = {
  main: () => import('./core/app/start-page.vue'),
  ...accountPages,
  ...dashboardPages,
  ...customerPages,
  ...customerDetailPages,
  ...dynamicsPages,
  ...appointmentPages,
  ...serviceLogPages,
  ...wechatPages,
  ...targetPages,
  ...stockPages,
  ...phasePlanPages,
  ...approvalPages,
  ...invitationPages,
  ...attendancePages,
  ...wecomToolPages,
}

function fetchCode(name: PageName = 'main') {
  const entry = pages[name === 'main' ? 'dashboard' : name]
  const load = typeof entry === 'function' ? entry : entry?.load
  load?.().catch(() => undefined)
}

async function start() {
  fitWindow()
  normalizeStartUrl()
  // Reads the address before the first page replaces it.
  const opened = readShowOptions()

  const db = createStorage()
  db.keepOnSignOut(
    ...launchKeptKeys,
    ...requestKeptKeys,
    ...accountKeptKeys,
    ...dashboardKeptKeys,
    ...serviceLogKeptKeys,
    ...targetKeptKeys,
  )
  const oldVersion = readOldVersionMarker(db)
  const environment = createEnvironment({ db, monitor: () => monitor })
  const env = getQueryVariable('env')
  if (oldVersion) environment.setEnvFunc(oldVersion.env, 0)
  else if (env) environment.setEnvFunc(Number(env))
  // Keeps actions that the user has cancelled from being reported as errors.
  addEventListener('unhandledrejection', event => isCancelled(event.reason) && event.preventDefault())
  const monitor = createMonitor({ db })
  monitor.init({
    name: 'qyr_crm',
    env: 'prod',
    apikey: setting('monitorKey'),
    dsn: setting('monitorUrl'),
    version: __BUILD_VERSION__,
    polymerization: true,
    spa: true,
  })
  const message = createMessage()
  chooseStartEdition(db)
  const theme = createTheme({ db })
  const router = createRouter()
  const request = createRequestClient({ environment, theme, metadata: () => metadata, session: () => session })
  const metadata = createMetadata({ db, environment, request, monitor })
  const session = createSession({ db, environment, message, metadata, request, router, wecom: () => wecom })
  const socket = createSocket({ environment })
  const wecom = createWecom({ db, metadata, request, session })
  provideOpenings(openings)
  provideServices({ db, environment, monitor, message, theme, router, request, session, metadata, socket, wecom })
  // Downloads the first page's code while the rest of the app starts. In WeCom, the address contains the first page's
  // name; elsewhere it is the home page.
  if (session.isSignedIn()) fetchCode(wecom.isQYWX ? nameOfPath(location.hash.slice(1).split('?')[0]!) : undefined)

  db.setItem('qyr_crm_version', { ver: __BUILD_VERSION__, view: readableVersion(__BUILD_VERSION__) })
  // If the previous version of the app was installed, its stored data contains the merchant.
  if (!oldVersion) session.openMerchant(readStartMerchantId())
  await awaitFrameSignIn(session)
  await setupDebugConsole(db)
  await wecom.startWecomSession()
  await waitForPhone()
  followSafeArea()
  storeOpeningScene()

  // Pages load what belongs to the current day, so it has to be known before the first one opens.
  reloadAtMidnight()
  const { isSignedIn } = session
  await startPages(definePages(pages), createGuards({ db, metadata, theme, router, isSignedIn }))
  const app = createApp(App)
  app.config.errorHandler = reason => isCancelled(reason) || console.error(reason)
  app.mount('#app')
  watchApp(opened)
  followOthersChanges()
  keepAboveKeyboard(document.getElementById('app')!)
  enableMouseDragging()
  markKeyboardUse()
  showIcons()
  // Loads the code of the other pages while the user reads the home page.
  const fetchOthers = () => loadWhenIdle(preloadPages)
  if (isSignedIn()) fetchOthers()
  else watch(() => !!topPage() && isSignedIn(), fetchOthers, { once: true })
}

function showIcons() {
  import('virtual:icons').then(
    ({ default: sprite }) => document.body.insertAdjacentHTML('beforeend', sprite),
    () => setTimeout(showIcons, 3000),
  )
}

/** Converts the build's version to a readable text, such as "qyr-CRM:2026/03/23@21:19:16". */
const readableVersion = (version: string) => version.replace(/_(\d{4})(\d\d)(\d\d)(\d\d)(\d\d)(\d\d)$/, ':$1/$2/$3@$4:$5:$6')

void start()
