let usual: string | undefined

/** Sets the colour of the browser's bar around the phone's status, whose text contrasts with it. Without one, it's the usual colour. */
export function setBrowserBarColor(color?: string) {
  const meta = document.querySelector<HTMLMetaElement>('[name=theme-color]')
  if (!meta) return
  usual ??= meta.content
  meta.content = color || usual
}
