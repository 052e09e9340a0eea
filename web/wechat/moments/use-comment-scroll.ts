import { nextTick, onScopeDispose, watch, type Ref } from 'vue'

/**
 * While the user types, keeps the comment that the user replies to visible or, without one, the end of the comments. The comment's element
 * needs the attribute `aria-current`. `showEnd` scrolls to the end.
 */
export function useCommentScroll(card: Ref<HTMLElement | undefined>, isWriting: Ref<boolean>) {
  const showEnd = () => void nextTick(() => card.value?.scrollIntoView({ block: 'end', behavior: 'smooth' }))

  function showRepliedComment() {
    const current = card.value?.querySelector('[aria-current]')
    if (current) current.scrollIntoView({ block: 'nearest', behavior: 'smooth' })
    else showEnd()
  }

  // Scrolls again after each change of the list's height, because the input, the emoji panel and the keyboard appear one after the
  // other.
  const watcher = new ResizeObserver(showRepliedComment)
  watch(isWriting, now => {
    const list = card.value?.parentElement?.closest('.refresh-list')
    if (now && list) watcher.observe(list)
    else watcher.disconnect()
  })
  onScopeDispose(() => watcher.disconnect())

  return { showEnd }
}
