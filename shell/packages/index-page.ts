/** Puts a text into another at an index. */
const insertStr = (text: string, insert: string, index: number) => text.slice(0, index) + insert + text.slice(index)

/** Puts a text right behind the opening body tag; a page without one has no result. */
export function appendStrToHtml(page: string, text: string) {
  const body = /<body(\s[^>]*)?>/i.exec(page)
  return body ? insertStr(page, text, body.index + body[0].length) : undefined
}

/** Takes the word crossorigin out of script tags: a web view that shows files refuses scripts that carry it. */
export const removeCrossorigin = (page: string) =>
  page.replace(/<script\b[^>]*>/gi, tag => tag.replace(/(.*)crossorigin/is, '$1'))

/** What the shell adds to a package's page: the web view's messaging script and the installation's own look. */
export function shellElements(customized: unknown) {
  const json = JSON.stringify(customized ?? null).replace(/</g, '\\u003c')
  return `<script src="../web-view.js"></script><script>var customized = ${json}</script>`
}
