import { onScopeDispose, ref } from 'vue'
import { theme } from '@/core/services'
import { secureOrigin, setting } from '@/core/settings'

const ownName = 'Quorvia'
const noticeable = 400
const patience = 8000

/** Where a document lies. Other editions than the product's own tell it under which name to speak. */
export function documentUrl(linkKey: string | undefined, tName: string) {
  const page = linkKey === 'useragreement' ? 'useragreement_app' : 'privacypolicy_app'
  const name = tName === ownName ? '' : `?tvname=${encodeURIComponent(tName)}`
  return `${secureOrigin(setting('assetHost'))}/app/copyright/notice/${page}.html${name}`
}

/** The privacy policy or the user agreement; when it can't be loaded, the agreement that the app carries itself. */
export function useCopyright(linkKey?: string) {
  const tName = theme.name || ownName
  const webViewUrl = documentUrl(linkKey, tName)
  const showWebView = ref(true)
  /** Whether the host has the document. A frame is costly to make, and in vain for one that is missing. */
  const isThere = ref(false)
  const isLoading = ref(false)

  // The overlay lies over the back button, too: a document that is soon there does without.
  const timers = [setTimeout(() => (isLoading.value = true), noticeable), setTimeout(handleError, patience)]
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

  /** A frame reports an error page as loaded, too. A host that keeps others out tells only whether it answers at all. */
  async function ask() {
    const answer = await fetch(webViewUrl).catch(() => fetch(webViewUrl, { mode: 'no-cors' }))
    if (!answer.ok && answer.type !== 'opaque') throw new Error(`${answer.status}`)
  }
  ask().then(() => (isThere.value = true), handleError)

  return { tName, webViewUrl, showWebView, isThere, isLoading, handleLoad, handleError }
}
