import { ref } from 'vue'
import { nativeChangeAppInfo } from '@/core/phone/plugin'
import { isApp } from '@/core/phone/is-app'
import { db, environment, message, router, session, theme } from '@/core/services'
import { useForm } from '@/kit/requests/use-form'

interface Environment {
  key: string
  /** The server's number, stored as `qyr_bmp_env`. */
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

/** The packages of this web app and of the previous version. */
const packageNames = { CRM: 'qyr_app_CRM', APP: 'qyr_business' }
export type PackageKind = keyof typeof packageNames

const packageId = (kind: PackageKind, key: string) =>
  key === 'production' ? packageNames[kind] : `${packageNames[kind]}_${key}`

const readingTime = 2000

/** Switches for support staff: the server's environment, the phone's web-app package, the edition. */
export function useSystem() {
  const current = ref(environments.filter(({ index }) => index === environment.getEnvFunc()).at(-1) ?? environments[0]!)

  const succeed = (title: string) => message.showToast({ title, icon: 'success' })
  const fail = (title: string) => message.showToast({ title, icon: 'error' })

  /** Resolves with whether the phone has changed the package. In a browser there are none. */
  function changePackage(appid: string | undefined) {
    return new Promise<boolean>(resolve => {
      if (!navigator.appplugin) return resolve(false)
      nativeChangeAppInfo({ appid }, () => resolve(true), () => resolve(false))
    })
  }

  async function changeAppidToStg(key: string, kind: PackageKind) {
    const target = environments.find(each => each.key === key)!
    current.value = target
    if (!isApp() && kind === 'CRM') return clearDatabase()
    if (!(await changePackage(packageId(kind, key)))) return fail(`${target.name}设置失败`)
    db.removeItem('dbEnv')
    succeed(`${target.name}设置成功,即将重启`)
    setTimeout(() => navigator.appplugin?.restartApp?.(), readingTime)
  }

  /** The form for the id of any other package. */
  const { draft, save: changeAppid } = useForm({
    start: () => ({ appid: '' }),
    async send({ appid }) {
      const isChanged = await changePackage(appid.trim() || undefined)
      if (!isChanged) fail('设置失败')
      return isChanged
    },
    onSaved() {
      db.removeItem('dbEnv')
      succeed('设置成功，请杀掉App更新')
    },
  })

  /** Removes all stored data except the environment, and restarts the app, since services can't change it while running. */
  function clearDatabase() {
    const { index, name } = current.value
    environment.setEnvFunc(index)
    session.clearUser()
    db.clearStorage()
    db.setItem('qyr_bmp_env', { env: index })
    message.showToast({ title: `${name}环境设置成功, 2秒后将返回登录界面` })
    setTimeout(() => router.replaceAll({ name: 'login' }).then(() => location.reload()), readingTime)
  }

  function changeTheme(version: string) {
    db.setItem('qyr_crm_themeColor', JSON.stringify({ version }))
    theme.reset()
    succeed('切换成功')
    setTimeout(() => router.replaceAll({ name: 'login' }), readingTime)
  }

  return { current, draft, changeAppidToStg, changeAppid, clearDatabase, changeTheme }
}
