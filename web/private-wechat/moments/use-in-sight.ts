import { nextTick, onScopeDispose, watch, type Ref } from 'vue'

/** Keeps what one writes about in sight: the comment that is marked as the current one, or the last of them. */
export function useInSight(card: Ref<HTMLElement | undefined>, isWriting: Ref<boolean>) {
  const showEnd = () => void nextTick(() => card.value?.scrollIntoView({ block: 'end', behavior: 'smooth' }))

  function showSubject() {
    const current = card.value?.querySelector('[aria-current]')
    if (current) current.scrollIntoView({ block: 'nearest', behavior: 'smooth' })
    else showEnd()
  }

  // The field, its emoji and the keyboard take the list's room one after the other.
  const watcher = new ResizeObserver(showSubject)
  watch(isWriting, now => {
    const list = card.value?.parentElement?.closest('.refresh-list')
    if (now && list) watcher.observe(list)
    else watcher.disconnect()
  })
  onScopeDispose(() => watcher.disconnect())

  return { showEnd }
}
