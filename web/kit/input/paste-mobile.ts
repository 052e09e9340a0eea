/** Returns the digits of a mobile number such as "138 0000 0003" or "+86 138-0000-0003", without the country code. */
export const toMobileDigits = (text: string) => text.replace(/[^\d+]/g, '').replace(/^(\+|00)?86(?=1\d{10}$)|^(\+|00)1(?=\d{10}$)/, '')

/** Pastes a formatted mobile number into a field that is limited to its digits. Anything else is pasted as usual. */
export function pasteMobile(event: ClipboardEvent, onMobile: (mobile: string) => void) {
  const mobile = toMobileDigits(event.clipboardData?.getData('text') ?? '')
  if (!/^\d{10,11}$/.test(mobile)) return
  event.preventDefault()
  onMobile(mobile)
}
