import { onScopeDispose, ref, watch } from 'vue'

interface StatusBar {
  name: string
  background: string
  /** Of the head, which begins under the bar. */
  text?: string
}

export const statusBars: StatusBar[] = [
  { name: '白色', background: '#fff' },
  { name: '黑色', background: '#000', text: '#fff' },
  { name: '透明', background: 'transparent' },
]

/**
 * Tries a status bar in another colour for as long as the page is open. In the phone app it lies over the page's head; a
 * browser colours its own, with a text that can be read on it.
 */
export function useStatusBar() {
  const bar = ref(statusBars[0]!)
  const browsers = document.querySelector<HTMLMetaElement>('[name=theme-color]')
  const usual = browsers?.content ?? ''
  const paint = (color: string) => browsers && (browsers.content = color)
  watch(bar, ({ background }) => paint(background === 'transparent' ? usual : background))
  onScopeDispose(() => paint(usual))
  return bar
}
