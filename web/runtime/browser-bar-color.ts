let defaultColor: string | undefined

export function setBrowserBarColor(color?: string) {
  const meta = document.querySelector<HTMLMetaElement>('[name=theme-color]')
  if (!meta) return
  defaultColor ??= meta.content
  meta.content = color || defaultColor
}
