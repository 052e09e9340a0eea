import { onBeforeUnmount, watch } from 'vue'
import { holdPages } from './browser-history'
import { modals } from './dialogs'
import { afterNextFrame } from './idle'
import { usePageLife } from './page'
import type { Page } from './stack'

/** It has taken the step back, unless it answers "next", or a promise of it: then whoever comes next is asked. */
export type BackHandler = () => unknown

/**
 * Takes part when the visitor goes back, by whichever key, button or swipe. What opened last is asked first, while
 * `isOpen`; without `isOpen` it is the way in which the page itself is left, and comes last:
 *
 *     useBack(() => (isEditing.value = false), () => isEditing.value)
 *     useBack(() => router.answer('logFill', hasSaved.value))
 *
 * A page that has nothing of the kind writes nothing: it just closes. Popups and forms of the kit take part by themselves.
 */
export function useBack(handler: BackHandler, isOpen?: () => boolean) {
  const handlers = usePageLife()?.page.handlers
  if (!handlers) return
  const mine = () => handler()

  function stop() {
    const place = handlers!.indexOf(mine)
    if (place >= 0) handlers!.splice(place, 1)
  }
  function takePart(isWanted: boolean) {
    stop()
    if (!isWanted) return
    if (isOpen) handlers!.push(mine)
    else handlers!.unshift(mine)
    afterNextFrame(holdPages)
  }
  watch(isOpen ?? (() => true), takePart, { immediate: true, flush: 'sync' })
  onBeforeUnmount(stop)
}

/** Says of a form whether something is typed that isn't in safe hands yet. */
export function useInput(isChanged: () => boolean) {
  const inputs = usePageLife()?.page.inputs
  if (!inputs) return
  inputs.add(isChanged)
  onBeforeUnmount(() => void inputs.delete(isChanged))
}

/** Whether something typed would be lost with a page. */
export const holdsInput = ({ inputs }: Page) => [...inputs].some(isChanged => isChanged())

/** Whether somebody may want a say before the page closes. */
export const isHeld = ({ handlers }: Page) => modals.length + handlers.length > 0

/** Asks them; answers whether one has taken the step back. An open question waits for its answer, whatever key is pressed. */
export async function isTaken({ handlers }: Page) {
  if (modals.length) return true
  for (const ask of [...handlers].reverse()) if ((await ask()) !== 'next') return true
  return false
}
