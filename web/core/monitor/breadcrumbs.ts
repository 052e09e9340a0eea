/** An action of the user or an event in the app. Error reports contain the last ones. */
export type Breadcrumb =
  | { event: 'click'; el: string; xpath: string }
  | { event: 'console'; level: 'warn' | 'error'; args: unknown }
  | { event: 'router change'; oldUrl: string; newURL: string }
  | { event: 'ajax'; status: number; url: string; timeStamp: number }

const describeElement = (element: Element) =>
  `${element.tagName.toLowerCase()}${element.id && `#${element.id}`}.[${[...element.classList].join(' ')}]`

function xpathOf(element: Element): string {
  const tag = element.tagName
  const same = [...(element.parentElement?.children ?? [element])].filter(sibling => sibling.tagName === tag)
  const level = `/${tag.toLowerCase()}${same.length > 1 ? `[${same.indexOf(element) + 1}]` : ''}`
  return element.parentElement ? xpathOf(element.parentElement) + level : level
}

export function watchTaps(onTap: (step: Breadcrumb) => void) {
  document.addEventListener(
    'click',
    ({ target }) => {
      if (target instanceof Element) onTap({ event: 'click', el: describeElement(target), xpath: xpathOf(target) })
    },
    true,
  )
}
