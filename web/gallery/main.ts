import { createApp } from 'vue'
import sprite from 'virtual:icons'
import { createEnvironment } from '@/core/environment'
import { createMessage } from '@/runtime/message'
import { createMetadata } from '@/core/metadata/store'
import { createMonitor } from '@/core/monitor/monitor'
import { createRequestClient } from '@/core/request/client'
import { definePages } from '@/core/router/page-entries'
import { createRouter } from '@/core/router/router'
import { provideServices } from '@/core/services'
import { createSession } from '@/core/session/session'
import { createStorage } from '@/core/storage'
import { createTheme } from '@/core/theme/theme'
import { createWecom } from '@/core/wecom/context'
import { keepAboveKeyboard } from '@/runtime/keyboard'
import { startPages } from '@/runtime/pages'
import { fitWindow } from '@/runtime/units'
import GalleryApp from './gallery-app.vue'
import '@/styles/tokens.css'
import '@/styles/base.css'
import './gallery.css'

/**
 * The gallery of components, for development and tests; not part of the built app. Components load data of the signed-in user;
 * open it with `/_/as/13800000001?to=/gallery.html`.
 */
const db = createStorage()
const monitor = createMonitor({ db })
const environment = createEnvironment({ db, monitor: () => monitor })
const message = createMessage()
const theme = createTheme({ db })
const router = createRouter()
const request = createRequestClient({ environment, theme, metadata: () => metadata, session: () => session })
const metadata = createMetadata({ db, environment, request, monitor })
const session = createSession({ db, environment, message, metadata, request, router, wecom: () => wecom })
const wecom = createWecom({ db, metadata, request, session })
provideServices({ db, environment, message, monitor, theme, router, request, session, metadata, wecom })

document.body.insertAdjacentHTML('afterbegin', sprite)
fitWindow()
addEventListener('resize', () => fitWindow())
createApp(GalleryApp).mount('#app')
keepAboveKeyboard(document.getElementById('app')!)

const home = { url: '/kit' }
const pages = [
  { path: '/kit', alias: '/', load: () => import('./gallery.vue') },
  ...definePages({ login: () => import('./signed-out.vue') }),
]
void startPages(pages, {
  before: () => undefined,
  after: () => undefined,
  home: () => home,
  leave: () => undefined,
})
