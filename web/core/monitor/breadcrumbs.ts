/** One of the visitor's last steps, kept to explain an error. */
export type Breadcrumb =
  | { event: 'click'; el: string; xpath: string }
  | { event: 'console'; level: 'warn' | 'error'; args: unknown }
  | { event: 'router change'; oldUrl: string; newURL: string }
  | { event: 'ajax'; status: number; url: string; timeStamp: number }

/** An element as a breadcrumb names it: its tag, id and classes. */
const describe = (element: Element) =>
  `${element.tagName.toLowerCase()}${element.id && `#${element.id}`}.[${[...element.classList].join(' ')}]`

/** Where an element stands in the page, from the root down; numbered only among brothers of the same tag. */
function xpathOf(element: Element): string {
  const tag = element.tagName
  const same = [...(element.parentElement?.children ?? [element])].filter(sibling => sibling.tagName === tag)
  const level = `/${tag.toLowerCase()}${same.length > 1 ? `[${same.indexOf(element) + 1}]` : ''}`
  return element.parentElement ? xpathOf(element.parentElement) + level : level
}

/** Notes taps and page changes as the visitor makes them. */
export function watchSteps(onStep: (step: Breadcrumb) => void) {
  document.addEventListener(
    'click',
    ({ target }) => {
      if (target instanceof Element) onStep({ event: 'click', el: describe(target), xpath: xpathOf(target) })
    },
    true,
  )
  for (const change of ['pushState', 'replaceState'] as const) {
    const original = history[change]
    history[change] = function (...args) {
      window.dispatchEvent(Object.assign(new Event(change), { arguments: args }))
      return original.apply(this, args)
    }
    window.addEventListener(change, event => {
      const to = String((event as Event & { arguments: unknown[] }).arguments[2] ?? '')
      const newURL = to.startsWith('http') ? to : `${location.protocol}//${location.host}${to}`
      onStep({ event: 'router change', oldUrl: location.href, newURL })
    })
  }
}
