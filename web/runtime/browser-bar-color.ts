let defaultColor: string | undefined

/** Sets the colour of the browser's address bar or status bar. Without a colour, the default is restored. */
export function setBrowserBarColor(color?: string) {
  const meta = document.querySelector<HTMLMetaElement>('[name=theme-color]')
  if (!meta) return
  defaultColor ??= meta.content
  meta.content = color || defaultColor
}
