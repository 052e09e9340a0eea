import { expect, it } from 'vitest'
import type { LogTemplate } from '@/core/records/service-log'
import { findMistake, createFilters, readSearch, writeSearch } from './filters'

const template: LogTemplate = {
  code: 'FACE',
  title: '面部',
  isVisible: 'N',
  content: [
    { type: 'text', title: '记录' },
    { type: 'number', title: '次数' },
    { type: 'checkbox', title: '重点', options: ['A', 'B'] },
    { type: 'img', title: '照片' },
    { type: 'date', title: '下次', format: 'time' },
  ],
}
const days = ['2026-12-01', '2026-12-23']
const filled = (values: Record<string, string[]>) =>
  createFilters(template, []).map(filter => ({ ...filter, value: values[filter.title] ?? [] }))

it.each<[string, Record<string, string[]>, string, string]>([
  ['the day of writing, and choices', { 创建日期: days, 重点: ['A', 'B'] }, '-1,2', '2026-12-01/2026-12-23,A/B'],
  ['at most', { 次数: ['', '3'] }, '1', 'null/3'],
  ['at least', { 次数: ['3', ''] }, '1', '3'],
  ['a word that looks like an open end', { 记录: ['null'], 下次: ['09:00', '10:30'] }, '0,4', 'null,09:00/10:30'],
  ['words and options with separators', { 记录: ['泛红/偏油, 干'], 重点: ['A/B', 'C'] }, '0,2', '泛红%2F偏油%2C 干,A%2FB/C'],
  ['nothing', { 记录: [''], 次数: ['', ''] }, '', ''],
])('a search for %s comes back as it was', (_, values, keys, texts) => {
  const search = writeSearch('FACE', filled(values))
  expect(search).toEqual({ logTplCode: 'FACE', logTplParamKeys: keys, logTplParamValues: texts })
  expect(writeSearch('FACE', readSearch(createFilters(template, days), search))).toEqual(search)
})

it.each<[Record<string, string[]>, string | undefined]>([
  [{ 次数: ['5', '3'] }, '开始值在大于结束值'],
  [{ 次数: ['10', '9'] }, '开始值在大于结束值'],
  [{ 次数: ['0', '3'] }, '次数不是正整数！'],
  [{ 创建日期: [...days].reverse() }, '开始时间在大于结束时间'],
  [{ 次数: ['', '3'], 记录: ['泛红'], 创建日期: days }, undefined],
])('%o: %s', (values, text) => expect(findMistake(filled(values))).toBe(text))
