/** Whether a text that a page sent may name a directory or end a file's name. */
export const isPlainName = (text: unknown): text is string =>
  typeof text === 'string' && /^[\w.-]+$/.test(text) && text !== '.' && text !== '..'

/** A text that a page sent as the first part of a file's name: it can't lead anywhere else. */
export const toFileName = (text: string) => text.replace(/[/\\\u0000-\u001f\u007f]/g, '_')
