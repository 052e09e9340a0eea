// Writes table.json: `npm i --no-save pinyin-pro && node web/kit/search/make-table.mjs`.
import { writeFileSync } from 'node:fs'
import { pinyin } from 'pinyin-pro'

const first = 0x4e00
const last = 0x9fa5
/** Pronunciations in family names. They replace the usual pronunciations, because most texts in the app are names. */
const familyNames = { 曾: 'zeng', 仇: 'qiu', 缪: 'miao', 覃: 'qin', 单: 'shan', 解: 'xie', 查: 'zha', 朴: 'piao' }

const readings = Array.from({ length: last - first + 1 }, (_, place) => {
  const character = String.fromCharCode(first + place)
  const reading = familyNames[character] ?? pinyin(character, { toneType: 'none', v: true })
  return /^[a-z]+$/.test(reading) ? reading : ''
})
const syllables = [...new Set(readings)].sort()
const places = readings.map(reading => syllables.indexOf(reading).toString(36).padStart(2, '0')).join('')

writeFileSync(new URL('table.json', import.meta.url), JSON.stringify({ syllables: syllables.join(' '), places }) + '\n')
