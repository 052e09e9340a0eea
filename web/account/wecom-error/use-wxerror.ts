import { nextTick, onScopeDispose, ref } from 'vue'
import { isRecord } from '@/core/json'
import { db, message } from '@/core/services'

/** Returns why the app can't start: the error that was stored at the start, or else `given` or a general text. */
export function useWxerror(given?: string) {
  const msg = ref(given || '初始化错误')
  const setupError = db.getItem('setupError')
  if (isRecord(setupError)) {
    msg.value = String(setupError.errorReason ?? '')
    db.removeItem('setupError')
  }

  // Hides the loading indicator several times, because the failed step may show it again.
  const hide = () => message.hideLoading()
  hide()
  void nextTick(hide)
  const timer = setTimeout(hide, 3000)
  onScopeDispose(() => clearTimeout(timer))

  return { msg }
}
