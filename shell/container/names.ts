/** Whether text from a page is safe as a directory name or file extension. */
export const isPlainName = (text: unknown): text is string =>
  typeof text === 'string' && /^[\w.-]+$/.test(text) && text !== '.' && text !== '..'

export const toFileName = (text: string) => text.replace(/[/\\\u0000-\u001f\u007f]/g, '_')
