import { onScopeDispose, ref } from 'vue'
import { theme } from '@/core/services'
import { secureOrigin, setting } from '@/core/settings'

const ownName = 'Quorvia'
/** In milliseconds, until the loading overlay shows, and until the built-in text does. */
const overlayDelay = 400
const maxWait = 8000

/** The address of a document. Other editions add their name, which the document uses. */
export function documentUrl(linkKey: string | undefined, tName: string) {
  const page = linkKey === 'useragreement' ? 'useragreement_app' : 'privacypolicy_app'
  const name = tName === ownName ? '' : `?tvname=${encodeURIComponent(tName)}`
  return `${secureOrigin(setting('assetHost'))}/app/copyright/notice/${page}.html${name}`
}

/** The privacy policy or user agreement. If it can't be loaded, the app's built-in text is shown. */
export function useCopyright(linkKey?: string) {
  const tName = theme.name || ownName
  const webViewUrl = documentUrl(linkKey, tName)
  const showWebView = ref(true)
  /** Whether the server has the document. The frame is only created for an existing one. */
  const exists = ref(false)
  const isLoading = ref(false)

  // The overlay also covers the back button, so it only shows if loading takes long.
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

  /** Checks that the document exists, since a frame reports error pages as loaded. Without CORS, any response counts. */
  async function findDocument() {
    const answer = await fetch(webViewUrl).catch(() => fetch(webViewUrl, { mode: 'no-cors' }))
    if (!answer.ok && answer.type !== 'opaque') throw new Error(`${answer.status}`)
  }
  findDocument().then(() => (exists.value = true), handleError)

  return { tName, webViewUrl, showWebView, exists, isLoading, handleLoad, handleError }
}
