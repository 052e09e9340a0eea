import { onScopeDispose, ref, watch } from 'vue'
import { setBrowserBarColor } from '@/runtime/browser-bar-color'

interface StatusBar {
  name: string
  background: string
  text?: string
}

export const statusBars: StatusBar[] = [
  { name: '白色', background: '#fff' },
  { name: '黑色', background: '#000', text: '#fff' },
  { name: '透明', background: 'transparent' },
]

/** Returns a ref with an entry of `statusBars`. Setting the ref to another entry colours the phone's status bar until the page closes. */
export function useStatusBar() {
  const bar = ref(statusBars[0]!)
  watch(bar, ({ background }) => setBrowserBarColor(background === 'transparent' ? undefined : background))
  onScopeDispose(() => setBrowserBarColor())
  return bar
}
