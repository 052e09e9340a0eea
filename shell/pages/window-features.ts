/**
 * Reads which buttons the embedded browser shows, for example "historyBack=no,closeWindow=yes". Buttons that aren't mentioned are shown.
 */
export function readWindowFeatures(text = '') {
  const features = { historyBack: true, historyForward: true, closeWindow: true }
  for (const item of text.split(',')) {
    const [, name, value] = /(\w+)=(\w+)/.exec(item) ?? []
    if (name && Object.hasOwn(features, name) && (value === 'yes' || value === 'no')) {
      features[name as keyof typeof features] = value === 'yes'
    }
  }
  return features
}
