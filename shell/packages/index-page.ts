const insertStr = (text: string, insert: string, index: number) => text.slice(0, index) + insert + text.slice(index)

/** Inserts `text` after the opening body tag. */
export function appendStrToHtml(page: string, text: string) {
  const body = /<body(\s[^>]*)?>/i.exec(page)
  return body ? insertStr(page, text, body.index + body[0].length) : undefined
}

/** Removes `crossorigin` from script tags, because web views refuse such scripts on pages that are opened from a file. */
export const removeCrossorigin = (page: string) => page.replace(/<script\b[^>]*>/gi, tag => tag.replace(/(.*)crossorigin/is, '$1'))

export function createShellScripts(customized: unknown) {
  const json = JSON.stringify(customized ?? null).replace(/</g, '\\u003c')
  return `<script src="../web-view.js"></script><script>var customized = ${json}</script>`
}
