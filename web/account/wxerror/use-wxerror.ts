import { nextTick, onScopeDispose, ref } from 'vue'
import { isRecord } from '@/core/json'
import { db, message } from '@/core/services'

/** Why the app can't go on. What stopped the start-up is told once and wins over what the page was opened with. */
export function useWxerror(given?: string) {
  const msg = ref(given || '初始化错误')
  const setupError = db.getItem('setupError')
  if (isRecord(setupError)) {
    msg.value = String(setupError.errorReason ?? '')
    db.removeItem('setupError')
  }

  // The step that led here may still open its loading indicator.
  const hide = () => message.hideLoading()
  hide()
  void nextTick(hide)
  const timer = setTimeout(hide, 3000)
  onScopeDispose(() => clearTimeout(timer))

  return { msg }
}
