import { onScopeDispose, ref, watch } from 'vue'
import { paintBrowserBar } from '@/runtime/browser-bar'

interface StatusBar {
  name: string
  background: string
  /** The text colour of the page header, which lies under the bar. */
  text?: string
}

export const statusBars: StatusBar[] = [
  { name: '白色', background: '#fff' },
  { name: '黑色', background: '#000', text: '#fff' },
  { name: '透明', background: 'transparent' },
]

/**
 * Changes the colour of the status bar while the page is open. In the phone app, the page header is visible through it; in a
 * browser, `theme-color` sets it.
 */
export function useStatusBar() {
  const bar = ref(statusBars[0]!)
  watch(bar, ({ background }) => paintBrowserBar(background === 'transparent' ? undefined : background))
  onScopeDispose(() => paintBrowserBar())
  return bar
}
