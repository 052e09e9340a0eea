/** Events that the phone app's popups and its container send each other. */
export interface ShellEvents {
  share_to_weixin_friend: Record<string, never>
  share_to_weixin_timeline: Record<string, never>
  share_popup_cancel: Record<string, never>
  'permission-popup': { content: string }
}

type Listener<Name extends keyof ShellEvents> = (event: ShellEvents[Name]) => void

export type Bus = ReturnType<typeof createBus>

/**
 * Each call creates a separate bus, so listeners on one bus never hear the events of another.
 */
export function createBus() {
  const listeners: { [Name in keyof ShellEvents]?: Set<Listener<Name>> } = {}
  return {
    on<Name extends keyof ShellEvents>(name: Name, listener: Listener<Name>) {
      const set = (listeners[name] ??= new Set<never>() as never) as Set<Listener<Name>>
      // A function that is added twice for an event is still called once, and the returned
      // function removes it.
      set.add(listener)
      return () => void set.delete(listener)
    },
    emit<Name extends keyof ShellEvents>(name: Name, event: ShellEvents[Name]) {
      // Calls the listeners at once, in the order of subscription. Without listeners, the event is
      // lost.
      listeners[name]?.forEach(listener => listener(event))
    },
  }
}
