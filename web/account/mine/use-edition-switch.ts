/*
 * Counts taps and, at the tenth, asks the phone plugin to change the app's package id. Each tap
 * restarts a timer that resets the count, so a pause of five seconds starts it over. The id read
 * at set-up decides the direction: going international stores it, and the way back reads it.
 * `changed` runs only after the plugin reports success.
 */
import { computed, onScopeDispose, ref } from 'vue'
import { nativeChangeAppInfo, readPackageId } from '@/core/phone/plugin'
import { db, message } from '@/core/services'

const international = 'qyr_business_international'
const usual = 'qyr_app_CRM'
/** A sign-out keeps it, since a change ends the session. */
const packageBeforeKey = 'qyr_crm_package_before'

const taps = 10
const pause = 5000

/** Ten taps on a hidden button switch between the international package and the previous one. */
export function useEditionSwitch(changed: () => void) {
  const internalClickCount = ref(0)
  let appid = ''
  void readPackageId().then(id => (appid = id))

  let timer: ReturnType<typeof setTimeout> | undefined
  onScopeDispose(() => clearTimeout(timer))

  function internalClick() {
    clearTimeout(timer)
    timer = setTimeout(() => (internalClickCount.value = 0), pause)
    const isInternational = appid.includes('international')
    const target = isInternational ? '正常版' : '国际版'
    // The fifth tap leaves 5, where the hints begin; the tenth leaves 0 and goes on to the switch.
    const left = taps - ++internalClickCount.value
    if (left > 0) return left <= taps / 2 && message.showToast({ title: `再点击${left}次就切换至${target}` })

    internalClickCount.value = 0
    if (!navigator.appplugin) return
    const next = isInternational ? (db.getItem<string>(packageBeforeKey) ?? usual) : international
    nativeChangeAppInfo(
      { appid: next },
      () => {
        if (!isInternational) db.setItem(packageBeforeKey, appid || usual, 0)
        changed()
        message.showToast({ title: `已经成功切换至${target}, 请杀掉应用后重启应用`, icon: 'success', duration: 3000 })
      },
      () => message.showToast({ title: '切换失败~', icon: 'error' }),
    )
  }

  return { isNear: computed(() => internalClickCount.value >= taps / 2), internalClick }
}
