/** The digits of a mobile as people write it, "138 0000 0003" or "+86 138-0000-0003", without its country. */
export const bareMobile = (text: string) =>
  text.replace(/[^\d+]/g, '').replace(/^(\+|00)?86(?=1\d{10}$)|^(\+|00)1(?=\d{10}$)/, '')

/** Pastes a mobile into a field that has room for its digits alone. Part of a number goes in as usual. */
export function pasteMobile(event: ClipboardEvent, take: (mobile: string) => void) {
  const mobile = bareMobile(event.clipboardData?.getData('text') ?? '')
  if (!/^\d{10,11}$/.test(mobile)) return
  event.preventDefault()
  take(mobile)
}
