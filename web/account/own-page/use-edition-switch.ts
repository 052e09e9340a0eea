import { computed, onScopeDispose, ref } from 'vue'
import { nativeChangeAppInfo, readPackageId } from '@/core/phone/plugin'
import { text } from '@/core/request/shape'
import { db, message } from '@/core/services'

const international = 'qyr_business_international'
const standard = 'qyr_app_CRM'
/** Storage key of the package that the phone used before it switched to the international one. Stays stored when the user signs out. */
const packageBeforeKey = 'qyr_crm_package_before'

const requiredTaps = 10
/** Milliseconds after the last tap until the taps are counted from the start again. */
const pause = 5000

/**
 * Switches between the international package and the previous one after ten taps on a hidden button (`handleHiddenTap`), and then calls
 * `changed`. In a browser, only counts the taps.
 */
export function useEditionSwitch(changed: () => void) {
  const tapCount = ref(0)
  let appid = ''
  void readPackageId().then(id => (appid = id))

  let timer: ReturnType<typeof setTimeout> | undefined
  onScopeDispose(() => clearTimeout(timer))

  function handleHiddenTap() {
    clearTimeout(timer)
    timer = setTimeout(() => (tapCount.value = 0), pause)
    const isInternational = appid.includes('international')
    const target = isInternational ? '正常版' : '国际版'
    const left = requiredTaps - ++tapCount.value
    if (left > 0) return left <= requiredTaps / 2 && message.showToast({ title: `再点击${left}次就切换至${target}` })

    tapCount.value = 0
    if (!navigator.appplugin) return
    const next = isInternational ? db.getItem(packageBeforeKey, text) || standard : international
    nativeChangeAppInfo(
      { appid: next },
      () => {
        if (!isInternational) db.setItem(packageBeforeKey, appid || standard, 0)
        changed()
        message.showToast({ title: `已经成功切换至${target}, 请杀掉应用后重启应用`, icon: 'success', duration: 3000 })
      },
      () => message.showToast({ title: '切换失败~', icon: 'error' }),
    )
  }

  return { isNear: computed(() => tapCount.value >= requiredTaps / 2), handleHiddenTap }
}
