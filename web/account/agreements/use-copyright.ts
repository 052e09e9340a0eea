import { onScopeDispose, ref } from 'vue'
import { theme } from '@/core/services'
import { toSecureOrigin, setting } from '@/core/settings'

const ownName = 'Quorvia'
const overlayDelay = 400
/** Milliseconds to wait for the server's document. After that, the built-in text is shown. */
const maxWait = 8000

export function documentUrl(linkKey: string | undefined, tName: string) {
  const page = linkKey === 'useragreement' ? 'useragreement_app' : 'privacypolicy_app'
  const name = tName === ownName ? '' : `?tvname=${encodeURIComponent(tName)}`
  return `${toSecureOrigin(setting('assetHost'))}/app/copyright/notice/${page}.html${name}`
}

/**
 * Loads the privacy policy or, if `linkKey` is "useragreement", the user agreement. If the document can't be loaded or takes too long,
 * `showWebView` becomes `false`, and the built-in text is shown.
 */
export function useCopyright(linkKey?: string) {
  const tName = theme.name || ownName
  const webViewUrl = documentUrl(linkKey, tName)
  const showWebView = ref(true)
  /** Whether the server has the document. The frame that displays the document is only rendered if this is `true`. */
  const exists = ref(false)
  const isLoading = ref(false)

  // Shows the loading overlay only if loading takes long, because the overlay covers the back button.
  const timers = [setTimeout(() => (isLoading.value = true), overlayDelay), setTimeout(handleError, maxWait)]
  const stopWaiting = () => timers.forEach(clearTimeout)
  onScopeDispose(stopWaiting)

  function handleLoad() {
    stopWaiting()
    isLoading.value = false
  }

  function handleError() {
    handleLoad()
    showWebView.value = false
  }

  /**
   * Rejects if the server doesn't have the document. The frame can't detect this, because its `load` event also fires for error pages. If
   * another server hides its responses from the app (CORS), any response counts as the document.
   */
  async function checkDocument() {
    const answer = await fetch(webViewUrl).catch(() => fetch(webViewUrl, { mode: 'no-cors' }))
    if (!answer.ok && answer.type !== 'opaque') throw new Error(`${answer.status}`)
  }
  checkDocument().then(() => (exists.value = true), handleError)

  return { tName, webViewUrl, showWebView, exists, isLoading, handleLoad, handleError }
}
