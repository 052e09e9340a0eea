const windowsVersions: [RegExp, string][] = [
  [/windows nt 5\.0/, 'Windows 2000'],
  [/windows nt 5\.[12]/, 'Windows XP'],
  [/windows nt 6\.0/, 'Windows Vista'],
  [/windows nt 6\.1|windows 7/, 'Windows 7'],
  [/windows nt 6\.2|windows 8/, 'Windows 8'],
  [/windows nt 6\.3/, 'Windows 8.1'],
  [/windows nt 10\.0/, 'Windows 10'],
]

/**
 * Returns the operating system with its version, such as "Android 12", "IOS 15.4" or "Windows 10"; "Unknown" if it isn't recognised. The
 * version is missing for Linux ("Linux") and for a Mac ("IOS ").
 */
export function getOsVersion(agent = navigator.userAgent) {
  const after = (word: string) => agent.slice(agent.indexOf(word) + word.length + 1).split(';')[0]
  if (/mac/i.test(agent)) {
    const versions = agent.match(/OS [\d._]+/g) ?? []
    return `IOS ${versions
      .join('')
      .replace(/[^\d._]/g, '')
      .replace(/_/g, '.')}`
  }
  if (agent.includes('Android')) return `Android ${after('Android')}`
  if (agent.includes('Linux')) return 'Linux'
  if (agent.includes('BB10')) return `blackberry ${after('BB10')}`
  if (agent.includes('IEMobile')) return `winphone ${after('IEMobile')}`
  return windowsVersions.find(([version]) => version.test(agent.toLowerCase()))?.[1] ?? 'Unknown'
}

const browsers = ['trident', 'msie', 'edge', 'firefox', 'opr', 'safari', 'chrome']

/**
 * Returns the device or operating system, the browser's name and its version, such as `["iphone;", "safari", "604.1"]` or
 * `["linux;", "chrome", "100.0.1"]`. For an unknown browser, the list contains a message instead of the name, and no version.
 */
export function getBrowserInfo(agent = navigator.userAgent): string[] {
  const text = agent.toLowerCase()
  const device = text.split(' ')[1]?.split('(')[1] ?? ''
  for (const browser of browsers) {
    if (browser === 'safari' && text.includes('chrome')) continue
    const version = text.match(new RegExp(`${browser}[/ ]([\\d.]+)`))?.[1]
    if (version) return [device, browser, version]
  }
  return [device, '未获取到浏览器信息']
}
