import { ref } from 'vue'
import { nativeChangeAppInfo } from '@/core/phone/plugin'
import { isApp } from '@/core/phone/is-app'
import { db, environment, message, router, session, theme } from '@/core/services'
import { useForm } from '@/kit/requests/use-form'
import { nextFrame } from '@/runtime/idle'

interface Environment {
  key: string
  /** Number of the server environment, stored as `qyr_bmp_env`. */
  index: number
  name: string
}

const environments: Environment[] = [
  { key: 'production', index: 0, name: '生产' },
  { key: 'stg', index: 1, name: 'staging' },
  { key: 'prestg', index: 2, name: '测试' },
  { key: 'dev', index: 3, name: '开发' },
  { key: 'test', index: 3, name: '开发' },
  { key: 'prestg2', index: 4, name: '测试2' },
]

/** Ids of the web-app packages that the phone app can load: this web app and its predecessor. */
const packageNames = { CRM: 'qyr_app_CRM', APP: 'qyr_business' }
export type PackageKind = keyof typeof packageNames

const packageId = (kind: PackageKind, key: string) => (key === 'production' ? packageNames[kind] : `${packageNames[kind]}_${key}`)

/** Milliseconds for which a message stays visible before the app restarts. */
const readingTime = 2000

/** Lets support staff switch the server environment, the phone's web-app package, and the edition. */
export function useSystem() {
  const current = ref(environments.filter(({ index }) => index === environment.getEnvFunc()).at(-1) ?? environments[0]!)

  const showSuccess = (title: string) => message.showToast({ title, icon: 'success' })
  const showProblem = (title: string) => message.showToast({ title, icon: 'error' })

  /** Sets the web-app package that the phone loads from its next start on. In a browser, always resolves with `false`. */
  function changePackage(appid: string | undefined) {
    return new Promise<boolean>(resolve => {
      if (!navigator.appplugin) return resolve(false)
      nativeChangeAppInfo(
        { appid },
        () => resolve(true),
        () => resolve(false),
      )
    })
  }

  /**
   * Switches to the server environment `key`. A phone loads the package of this environment and restarts the app. A browser removes all
   * stored data and opens the sign-in page.
   */
  async function switchEnvironment(key: string, kind: PackageKind) {
    const target = environments.find(each => each.key === key)!
    const before = current.value
    current.value = target
    if (!isApp() && kind === 'CRM') return clearDatabase()
    if (!(await changePackage(packageId(kind, key)))) {
      current.value = before
      return showProblem(`${target.name}设置失败`)
    }
    db.removeItem('dbEnv')
    showSuccess(`${target.name}设置成功,即将重启`)
    setTimeout(() => navigator.appplugin?.restartApp?.(), readingTime)
  }

  const { draft, save: changeAppid } = useForm({
    start: () => ({ appid: '' }),
    async send({ appid }) {
      const isChanged = await changePackage(appid.trim() || undefined)
      if (isChanged) db.removeItem('dbEnv')
      else showProblem('设置失败')
      return isChanged
    },
    onSaved: () => showSuccess('设置成功，请杀掉App更新'),
  })

  /** Signs the user out, removes all stored data, and opens the sign-in page with the chosen environment. */
  function clearDatabase() {
    const { index, name } = current.value
    environment.setEnvFunc(index)
    session.clearUser()
    db.clearStorage()
    db.setItem('qyr_bmp_env', { env: index })
    message.showToast({ title: `${name}环境设置成功, 2秒后将返回登录界面` })
    setTimeout(openLoginAndReload, readingTime)
  }

  /** Opens the sign-in page and reloads the app there, so that no data is left in memory. */
  async function openLoginAndReload() {
    await router.replaceAll({ name: 'login' })
    // The browser's address only changes after the page has been drawn. Before that, a reload would open this page again.
    await nextFrame()
    location.reload()
  }

  function changeTheme(version: string) {
    db.setItem('qyr_crm_themeColor', JSON.stringify({ version }))
    theme.reset()
    showSuccess('切换成功')
    setTimeout(() => router.replaceAll({ name: 'login' }), readingTime)
  }

  return { current, draft, switchEnvironment, changeAppid, clearDatabase, changeTheme }
}
