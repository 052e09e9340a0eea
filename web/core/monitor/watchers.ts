import { bus } from '@/runtime/bus'
import type { Page } from '@/runtime/stack'

export function watchConsole(report: (level: 'warn' | 'error', args: unknown[]) => void) {
  for (const level of ['warn', 'error'] as const) {
    const write = console[level]
    console[level] = (...args: unknown[]) => {
      write.apply(console, args)
      report(level, args)
    }
  }
}

export function watchErrors(report: (thrown: unknown) => void) {
  window.addEventListener('error', event => report(event.error ?? event))
  window.addEventListener('unhandledrejection', event => event.defaultPrevented || report(event.reason ?? event))
}

/**
 * Calls `report` whenever another page becomes visible, but not for the first page after the start. Doesn't use the browser's events,
 * because the history also has entries for sheets.
 */
export function watchPages(report: (to: Page, from: Page) => void) {
  bus.on('route-animate', ({ to, from }) => {
    if (from) report(to, from)
  })
}
