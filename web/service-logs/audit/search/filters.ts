import type { LogItem, LogTemplate } from '@/core/records/service-log'

/** Filter for a question of a log template: a word, options, or a range of numbers, days or times. */
export interface Filter {
  /** Index of the question in its template, or `creationDate` for the filter by creation date. */
  place: number
  title: string
  kind: 'word' | 'choices' | 'number' | 'day' | 'time'
  choices: string[]
  value: string[]
}

/**
 * A search as the server expects it: indexes of the questions and their values, separated by commas. Several options are separated by "/".
 */
export interface LogSearch {
  logTplCode: string
  logTplParamKeys: string
  logTplParamValues: string
}

export const creationDate = -1

const kinds: Partial<Record<LogItem['type'], Filter['kind']>> = {
  text: 'word',
  TEXT_INPUT: 'word',
  number: 'number',
  date: 'day',
  radio: 'choices',
  checkbox: 'choices',
  RADIO_IMG: 'choices',
  CHECKBOX_IMG: 'choices',
}

/** Creates the filters for a template. At first, only the creation date has a value: `days`, the period of the audit page. */
export function createFilters({ content }: LogTemplate, days: string[]): Filter[] {
  const day: Filter = { place: creationDate, title: '创建日期', kind: 'day', choices: [], value: days }
  return [
    day,
    ...content.flatMap(({ type, title, format, options = [] }, place): Filter[] => {
      const kind = type === 'date' && format === 'time' ? 'time' : kinds[type]
      const choices = options.flatMap(option => (typeof option === 'string' ? option : (option.name ?? [])))
      return kind ? [{ place, title, kind, choices, value: [] }] : []
    }),
  ]
}

export const isFilled = ({ value }: Filter) => value.some(Boolean)
const isRange = ({ kind }: Filter) => kind !== 'word' && kind !== 'choices'

const escapeSeparators = (text: string) => text.replace(/[,/]/g, encodeURIComponent)
const restoreSeparators = (text: string) => text.replace(/%2[CF]/g, decodeURIComponent)

/**
 * Converts a filter's value to text, such as "3/5" for a range or "油性/干性" for two options. Without a start, a range becomes "null/5";
 * without an end, "3".
 */
const writeValue = (filter: Filter) =>
  filter.value
    .map(part => escapeSeparators(part) || (isRange(filter) ? 'null' : ''))
    .join('/')
    .replace(/\/null$/, '')

export function writeSearch(logTplCode: string, filters: readonly Filter[]): LogSearch {
  const filled = filters.filter(isFilled)
  return {
    logTplCode,
    logTplParamKeys: filled.map(({ place }) => place).join(),
    logTplParamValues: filled.map(writeValue).join(),
  }
}

/** Returns copies of the filters with the values of a search. Filters that the search doesn't contain are empty. */
export function readSearch(filters: readonly Filter[], { logTplParamKeys, logTplParamValues }: LogSearch): Filter[] {
  const values = logTplParamValues.split(',')
  const wanted = new Map(logTplParamKeys.split(',').map((key, index) => [key, values[index] ?? '']))
  return filters.map(filter => {
    const text = wanted.get(String(filter.place))
    if (!text) return { ...filter, value: [] }
    return { ...filter, value: text.split('/').map(part => (part === 'null' && isRange(filter) ? '' : restoreSeparators(part))) }
  })
}

export function findMistake(filters: readonly Filter[]): string | undefined {
  for (const {
    kind,
    title,
    value: [first = '', last = ''],
  } of filters) {
    if (kind === 'number') {
      if ([first, last].some(bound => bound && !/^\+?[1-9]\d*$/.test(bound))) return `${title}不是正整数！`
      if (first && last && Number(first) > Number(last)) return '开始值在大于结束值'
    } else if (kind !== 'word' && kind !== 'choices' && first && last && first > last) return '开始时间在大于结束时间'
  }
}
