import { rpx } from '@/runtime/units'

/** A brand under which the app runs: its name, colours and pictures, and a few switches. */
export interface ThemeEdition {
  version: string
  /** Tells editions apart that use the same request channel. */
  versionMap?: string
  name: string
  /** The channel for requests, where it differs from the edition's own key. */
  requestVersion?: string
  normalColor: string
  shallowColor?: string
  promptColor?: string
  fontColor: string
  logo: string
  loginLogo?: string
  loadingLogo?: string
  /** What the start page shows. */
  previewLogo: string
  previewLogoBg?: string
  previewLogoImgStyle: Record<string, string>
  /** Merchant under which scenes of the edition's mini-program codes are looked up; -1 for none. */
  QRcodeMerchantId?: number
  /** Offers the six-phase plans. */
  showEducation?: boolean
}

/** Addresses only: of the pictures the browser fetches those of the edition in force. */
const logos = import.meta.glob<string>('./logos/*.svg', { eager: true, query: '?no-inline', import: 'default' })
const logo = (name: string) => logos[`./logos/${name}.svg`]!

/** The logo's box on the start page; its padding keeps the logo small in it. */
const splashLogo = (size: number, top: number) => ({
  width: rpx(size),
  height: rpx(size),
  marginTop: rpx(top),
  padding: rpx((size - 180) / 2),
  boxSizing: 'border-box',
})
const usualSplash = splashLogo(400, -90)

/** A quiet ground for the start page: white, with a breath of the edition's colour in two corners. */
function ground(color: string) {
  const picture =
    '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 375 812" preserveAspectRatio="xMidYMid slice">' +
    `<radialGradient id="a"><stop stop-color="${color}" stop-opacity=".2"/>` +
    `<stop offset="1" stop-color="${color}" stop-opacity="0"/></radialGradient>` +
    '<path fill="#fff" d="M0 0h375v812H0z"/><circle cx="360" cy="20" r="360" fill="url(#a)"/>' +
    '<circle cx="0" cy="812" r="320" fill="url(#a)"/></svg>'
  return `data:image/svg+xml,${encodeURIComponent(picture)}`
}

const red = '#E82742'
const ink = '#333333'

const table: Omit<ThemeEdition, 'logo' | 'previewLogo'>[] = [
  {
    version: 'qyr',
    versionMap: 'qyr',
    name: 'Quorvia',
    normalColor: '#FE6C6C',
    shallowColor: '#FEA873',
    promptColor: red,
    fontColor: ink,
    previewLogoBg: ground('#FE6C6C'),
    previewLogoImgStyle: usualSplash,
  },
  {
    version: 'velmora',
    name: 'Velmora',
    normalColor: '#0797B9',
    shallowColor: '#66B3E5',
    promptColor: red,
    fontColor: ink,
    loadingLogo: logo('velmora'),
    previewLogoBg: ground('#0797B9'),
    previewLogoImgStyle: usualSplash,
    QRcodeMerchantId: -1,
  },
  {
    version: 'tarquine',
    versionMap: 'vmor',
    name: 'Tarquine',
    normalColor: '#C6A665',
    shallowColor: '#F9F6EF',
    promptColor: red,
    fontColor: ink,
    loadingLogo: logo('tarquine'),
    previewLogoBg: ground('#C6A665'),
    previewLogoImgStyle: usualSplash,
    QRcodeMerchantId: -1,
  },
  {
    version: 'velumira',
    versionMap: 'vlm',
    name: 'Quorvia',
    requestVersion: 'qyr',
    normalColor: '#6fafff',
    shallowColor: '#538fff',
    promptColor: red,
    fontColor: ink,
    previewLogoBg: ground('#6fafff'),
    previewLogoImgStyle: splashLogo(200, -60),
  },
  {
    version: 'dorw',
    versionMap: 'dorw',
    name: 'Dorwick',
    normalColor: '#414F30',
    fontColor: ink,
    loginLogo: logo('dorw-login'),
    loadingLogo: logo('dorw'),
    previewLogoBg: ground('#414F30'),
    previewLogoImgStyle: usualSplash,
    QRcodeMerchantId: -1,
    showEducation: true,
  },
  {
    version: 'fenw',
    versionMap: 'fenw',
    name: 'Fenlaro',
    normalColor: '#C6A665',
    shallowColor: '#F9F6EF',
    promptColor: red,
    fontColor: ink,
    previewLogoBg: ground('#C6A665'),
    previewLogoImgStyle: usualSplash,
    QRcodeMerchantId: -1,
  },
  {
    version: 'brix',
    versionMap: 'brix',
    name: 'Brixane',
    normalColor: '#4a42f7',
    fontColor: ink,
    previewLogoImgStyle: usualSplash,
    QRcodeMerchantId: -1,
  },
  {
    version: 'hemv',
    versionMap: 'hemv',
    name: 'Hemvato',
    normalColor: '#6856C8',
    fontColor: ink,
    loadingLogo: logo('hemv'),
    previewLogoBg: ground('#6856C8'),
    previewLogoImgStyle: usualSplash,
    QRcodeMerchantId: -1,
    showEducation: true,
  },
  {
    version: 'qyrycb',
    versionMap: 'qyrycb',
    name: 'Quorvia',
    requestVersion: 'qyr',
    normalColor: '#B06DFB',
    shallowColor: '#F3E8FF',
    promptColor: red,
    fontColor: ink,
    loadingLogo: logo('qyrycb'),
    previewLogoBg: ground('#B06DFB'),
    previewLogoImgStyle: usualSplash,
    QRcodeMerchantId: -1,
    showEducation: true,
  },
  {
    version: 'lunv',
    versionMap: 'lunv',
    name: 'Lunvera',
    normalColor: '#E2341A',
    fontColor: ink,
    loadingLogo: logo('lunv'),
    previewLogoBg: ground('#E2341A'),
    previewLogoImgStyle: usualSplash,
    QRcodeMerchantId: -1,
  },
]

/** Every edition by its key. */
export const themeEditions: Record<string, ThemeEdition> = Object.fromEntries(
  table.map(edition => {
    const picture = logo(edition.version)
    return [edition.version, { ...edition, logo: picture, previewLogo: picture }]
  }),
)
