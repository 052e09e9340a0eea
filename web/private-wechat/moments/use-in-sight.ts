import { nextTick, onScopeDispose, watch, type Ref } from 'vue'

/** Keeps the comment that is being answered visible while the user types, otherwise the last one. */
export function useInSight(card: Ref<HTMLElement | undefined>, isWriting: Ref<boolean>) {
  const showEnd = () => void nextTick(() => card.value?.scrollIntoView({ block: 'end', behavior: 'smooth' }))

  function showSubject() {
    const current = card.value?.querySelector('[aria-current]')
    if (current) current.scrollIntoView({ block: 'nearest', behavior: 'smooth' })
    else showEnd()
  }

  // The field, the emoji panel and the keyboard reduce the height of the list one after the other.
  const watcher = new ResizeObserver(showSubject)
  watch(isWriting, now => {
    const list = card.value?.parentElement?.closest('.refresh-list')
    if (now && list) watcher.observe(list)
    else watcher.disconnect()
  })
  onScopeDispose(() => watcher.disconnect())

  return { showEnd }
}
