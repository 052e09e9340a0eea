import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { drawMallPicture } from './invitations/mall-pictures'

/** Matches the paths of the pictures that the web app loads from the image host. */
const folders = /^(crm|mall|member|v\d+)\/.+\.(png|jpe?g|gif|svg|webp)$/i

export const isAppPicture = (path: string) => folders.test(path)

/** Icons for pictures without a file, chosen by words in the picture's path. The first match counts. */
const icons: [words: RegExp, icon: string, color: string][] = [
  [/female/, 'user', '#e0708f'],
  [/male/, 'user', '#5b8def'],
  [/success|read/i, 'check', '#2f9e6e'],
  [/coupon|discount/, 'ticket', '#e8743b'],
  [/gift|invite/, 'gift', '#e0708f'],
  [/vip|grade/, 'crown', '#c79a3b'],
  [/notice|tips|tishi/, 'bulb', '#c79a3b'],
  [/no-bind/, 'unlink', '#6b7a90'],
  [/meituan|shop/, 'building-store', '#c79a3b'],
  [/system|setting/, 'settings', '#6b7a90'],
  [/link/, 'link', '#5b8def'],
  [/share|pengyouquan/, 'share', '#2f9e6e'],
  [/occupy|appointment/, 'calendar-time', '#5b8def'],
  [/xiaohongshu/, 'notebook', '#d9534f'],
  [/douyin/, 'video', '#39424e'],
  [/wenan/, 'pencil', '#8e6bd8'],
  [/shengcheng/, 'sparkles', '#8e6bd8'],
  [/hulianwang|yingxiao/, 'speakerphone', '#e8743b'],
]

const require = createRequire(import.meta.url)

function readIconShapes(icon: string) {
  const svg = readFileSync(require.resolve(`@tabler/icons/outline/${icon}.svg`), 'utf8')
  return svg.slice(svg.indexOf('>') + 1, svg.lastIndexOf('</svg>'))
}

const drawAdvertBanner = () => `<svg xmlns="http://www.w3.org/2000/svg" width="640" height="180" viewBox="0 0 640 180">
  <linearGradient id="ground" x2="1" y2="1"><stop stop-color="#f7a1a8"/><stop offset="1" stop-color="#e85a5a"/></linearGradient>
  <rect width="640" height="180" fill="url(#ground)"/><circle cx="560" cy="20" r="110" fill="#fff" opacity=".14"/>
  <circle cx="80" cy="190" r="90" fill="#fff" opacity=".12"/>
  <g transform="translate(268 38) scale(4.3)" fill="none" stroke="#fff" stroke-width="1.5" stroke-linecap="round" stroke-linejoin="round">${readIconShapes('speakerphone')}</g></svg>`

export function drawAppPicture(path: string) {
  const picture = drawMallPicture(path)
  if (picture) return picture
  const name = path.replace(/\.\w+$/, '')
  if (name.endsWith('notice/notice')) return drawAdvertBanner()
  const [, icon, color] = icons.find(([words]) => words.test(name)) ?? [, 'photo', '#6b7a90']
  if (/bg\d*$/.test(name)) {
    return `<svg xmlns="http://www.w3.org/2000/svg" width="750" height="1200" viewBox="0 0 750 1200" preserveAspectRatio="xMidYMid slice">
      <linearGradient id="ground" x2="0" y2="1"><stop stop-color="${color}" stop-opacity=".32"/><stop offset="1" stop-color="${color}" stop-opacity=".08"/></linearGradient>
      <rect width="750" height="1200" fill="#fff"/><rect width="750" height="1200" fill="url(#ground)"/>
      <circle cx="640" cy="140" r="220" fill="#fff" opacity=".35"/><circle cx="90" cy="980" r="280" fill="#fff" opacity=".4"/></svg>`
  }
  return `<svg xmlns="http://www.w3.org/2000/svg" width="240" height="240" viewBox="0 0 48 48">
    <rect width="48" height="48" fill="#fff"/><rect width="48" height="48" fill="${color}" opacity=".14"/>
    <g transform="translate(12 12)" fill="none" stroke="${color}" stroke-width="1.6" stroke-linecap="round" stroke-linejoin="round">${readIconShapes(icon)}</g></svg>`
}
