type Rgb = readonly number[]

const toRgb = (color: string): Rgb => [1, 3, 5].map(at => parseInt(color.slice(at, at + 2), 16))
const toHex = (color: Rgb) => `#${color.map(part => part.toString(16).padStart(2, '0')).join('')}`
const white: Rgb = [255, 255, 255]

/** Returns the relative luminance of a colour as defined by WCAG 2. */
function luminance(color: Rgb) {
  const [red, green, blue] = color.map(part => {
    const share = part / 255
    return share <= 0.04045 ? share / 12.92 : ((share + 0.055) / 1.055) ** 2.4
  }) as [number, number, number]
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue
}

/** Returns the contrast ratio of two colours as defined by WCAG 2, from 1 to 21. */
function contrast(one: Rgb, other: Rgb) {
  const [dark, light] = [luminance(one), luminance(other)].sort((a, b) => a - b) as [number, number]
  return (light + 0.05) / (dark + 0.05)
}

/**
 * Darkens a colour until its contrast with the background `ground` is at least `least`. Returns hexadecimal text. Only pass a background on
 * which black has this contrast: on a darker one, the function never ends.
 */
function darken(color: Rgb, ground: Rgb, least: number) {
  let shade = color
  while (contrast(shade, ground) < least) shade = shade.map(part => Math.max(0, part - 1))
  return toHex(shade)
}

/**
 * Returns a darker shade of a colour for text and icons. It is readable on white, on the page's grey, and on a light tint of the colour.
 */
export function inkShade(mainColor: string) {
  const color = toRgb(mainColor)
  return darken(
    color,
    color.map(part => part * 0.1 + 245 * 0.9),
    4.5,
  )
}

/** Returns a shade of the main colour for backgrounds with white text. */
export const solidShade = (mainColor: string) => darken(toRgb(mainColor), white, 4.5)

function findBadgeStyle(color: string) {
  if (!/^#[\da-f]{6}$/i.test(color)) return { background: color }
  const ground = toRgb(color)
  if (contrast(ground, white) > 2.7) return { background: solidShade(color), color: '#fff' }
  const text = ground.map(part => Math.round(part * 0.35))
  return { background: color, color: darken(text, ground, 4.5) }
}

/** The calculated styles by colour, because lists show hundreds of badges in a few colours. */
const badgeStyles = new Map<string, ReturnType<typeof findBadgeStyle>>()

/** Returns the style of a badge with a merchant's colour: dark text if the colour is pale, otherwise white text on a slightly darker shade. */
export function badgeStyle(color: string) {
  const style = badgeStyles.get(color) ?? findBadgeStyle(color)
  badgeStyles.set(color, style)
  return style
}
