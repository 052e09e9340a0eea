import type { EpochMs } from '@/core/wire'
import type { LogItem, LogTemplate, ServiceLog } from '../salon/records'
import { midnight } from '../salon/time'

/** Filters by answers: the indexes of items in the template (-1 for the creation date) and their wanted values. */
export interface AnswerSearch {
  logTplParamKeys?: unknown
  /** A value for each index, joined with ",". The bounds or options within one value are joined with "/". */
  logTplParamValues?: unknown
}

function decode(text: string) {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}

function readList(value = ''): unknown[] {
  try {
    const list: unknown = JSON.parse(value)
    return Array.isArray(list) ? list : [value]
  } catch {
    return value ? [value] : []
  }
}

/** Whether a value is within both bounds, inclusively. A missing bound or "null" is open. */
function isBetween<Value>(value: Value, [from, until]: string[], read: (bound: string) => Value) {
  const isOpen = (bound?: string) => !bound || bound === 'null'
  return (isOpen(from) || value >= read(from)) && (isOpen(until) || value <= read(until))
}

const normaliseDate = (date: string) => date.replaceAll('/', '-')

function matches({ type, format, options = [], value = '' }: LogItem, wanted: string) {
  const parts = wanted.split('/')
  switch (type) {
    case 'number':
      return value !== '' && isBetween(Number(value), parts, Number)
    case 'date': {
      // A time is stored behind the date on which it was chosen.
      const answer = format === 'time' ? value.split(' ').at(-1)! : normaliseDate(value).slice(0, 10)
      return value !== '' && isBetween(answer.slice(0, 10), parts, bound => (format === 'time' ? bound.padEnd(8, ':00') : normaliseDate(bound)))
    }
    case 'radio':
      return parts.includes(value)
    case 'checkbox':
      return readList(value).some(each => parts.includes(String(each)))
    case 'RADIO_IMG':
    case 'CHECKBOX_IMG': {
      const names = options.flatMap(option => (typeof option !== 'string' && readList(value).includes(option.value) ? option.name ?? [] : []))
      return names.some(name => parts.includes(name))
    }
    case 'TEXT_INPUT':
      return readList(value).some(blank => String((blank as { name?: unknown }).name).toLowerCase().includes(wanted.toLowerCase()))
    default:
      return value.toLowerCase().includes(wanted.toLowerCase())
  }
}

const isCreatedBetween = (createTs: EpochMs, days: string[]) => isBetween(midnight(createTs), days, day => new Date(normaliseDate(day).replaceAll('-', '/')).getTime())

/** Tests whether a log has the wanted answers. Items are found by title, since the template may have changed after the log. */
export function answerFilter({ logTplParamKeys, logTplParamValues }: AnswerSearch, template?: LogTemplate) {
  const indexes = String(logTplParamKeys ?? '').split(',').filter(Boolean).map(Number)
  const values = decode(String(logTplParamValues ?? '')).split(',')
  return ({ content, createTs }: ServiceLog) => indexes.every((place, index) => {
    const wanted = values[index] ?? ''
    if (place < 0) return isCreatedBetween(createTs, wanted.split('/'))
    const question = template?.content[place]
    const item = content.find(each => each.title === question?.title && each.type === question.type)
    return !!item && matches(item, wanted)
  })
}
