import { rpx } from '@/runtime/units'

/** An edition of the app: the name, colours and logos of Quorvia or of a partner company. */
export interface ThemeEdition {
  version: string
  /** Distinguishes editions that have the same `requestVersion`. */
  versionMap?: string
  name: string
  /** Name of the edition in requests, if it differs from `version`. */
  requestVersion?: string
  normalColor: string
  shallowColor?: string
  promptColor?: string
  fontColor: string
  logo: string
  loginLogo?: string
  loadingLogo?: string
  previewLogo: string
  previewLogoBg?: string
  previewLogoImgStyle: Record<string, string>
  /** Id of the merchant that the edition's mini-program codes belong to. -1 if there is none. */
  QRcodeMerchantId?: number
  showEducation?: boolean
}

const logos = import.meta.glob<string>('./logos/*.svg', { eager: true, query: '?no-inline', import: 'default' })
const logo = (name: string) => logos[`./logos/${name}.svg`]!

/** Returns the style of the logo on the start page: 180 rpx wide, in the middle of a square of `size` rpx with the top margin `top`. */
const splashLogoStyle = (size: number, top: number) => ({
  width: rpx(size),
  height: rpx(size),
  marginTop: rpx(top),
  padding: rpx((size - 180) / 2),
  boxSizing: 'border-box',
})
const usualSplash = splashLogoStyle(400, -90)

/** Returns a background picture for the start page as a data URL: white, with the edition's colour in two corners. */
function createBackground(color: string) {
  const picture =
    '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 375 812" preserveAspectRatio="xMidYMid slice">'
    + `<radialGradient id="a"><stop stop-color="${color}" stop-opacity=".2"/>`
    + `<stop offset="1" stop-color="${color}" stop-opacity="0"/></radialGradient>`
    + '<path fill="#fff" d="M0 0h375v812H0z"/><circle cx="360" cy="20" r="360" fill="url(#a)"/>'
    + '<circle cx="0" cy="812" r="320" fill="url(#a)"/></svg>'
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
    previewLogoBg: createBackground('#FE6C6C'),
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
    previewLogoBg: createBackground('#0797B9'),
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
    previewLogoBg: createBackground('#C6A665'),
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
    previewLogoBg: createBackground('#6fafff'),
    previewLogoImgStyle: splashLogoStyle(200, -60),
  },
  {
    version: 'dorw',
    versionMap: 'dorw',
    name: 'Dorwick',
    normalColor: '#414F30',
    fontColor: ink,
    loginLogo: logo('dorw-login'),
    loadingLogo: logo('dorw'),
    previewLogoBg: createBackground('#414F30'),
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
    previewLogoBg: createBackground('#C6A665'),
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
    previewLogoBg: createBackground('#6856C8'),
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
    previewLogoBg: createBackground('#B06DFB'),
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
    previewLogoBg: createBackground('#E2341A'),
    previewLogoImgStyle: usualSplash,
    QRcodeMerchantId: -1,
  },
]

export const themeEditions: Record<string, ThemeEdition> = Object.fromEntries(
  table.map(edition => {
    const picture = logo(edition.version)
    return [edition.version, { ...edition, logo: picture, previewLogo: picture }]
  }),
)
