import type { EpochMs } from '@/core/wire'
import type { LogItem, LogTemplate, ServiceLog } from '../salon/records'
import { midnight } from '../salon/time'

/** What a search asks of answers: the places of questions in the template, -1 for the day of writing, and what each is to be. */
export interface AnswerSearch {
  logTplParamKeys?: unknown
  /** Values at the same places, joined with ","; the bounds or choices within one with "/". */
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

/** Both ends count; one that is missing or "null" is open. */
function isBetween<Value>(value: Value, [from, until]: string[], read: (bound: string) => Value) {
  const isOpen = (bound?: string) => !bound || bound === 'null'
  return (isOpen(from) || value >= read(from)) && (isOpen(until) || value <= read(until))
}

const sameSigns = (date: string) => date.replaceAll('/', '-')

function fits({ type, format, options = [], value = '' }: LogItem, wanted: string) {
  const parts = wanted.split('/')
  switch (type) {
    case 'number':
      return value !== '' && isBetween(Number(value), parts, Number)
    case 'date': {
      // A time of day travels behind the day on which it was chosen.
      const answer = format === 'time' ? value.split(' ').at(-1)! : sameSigns(value).slice(0, 10)
      return value !== '' && isBetween(answer.slice(0, 10), parts, bound => (format === 'time' ? bound.padEnd(8, ':00') : sameSigns(bound)))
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

const isWritten = (createTs: EpochMs, days: string[]) => isBetween(midnight(createTs), days, day => new Date(sameSigns(day).replaceAll('-', '/')).getTime())

/** Whether a log answers as a search wants it. The questions are those of the template; a log keeps its own, which may stand elsewhere. */
export function answerFilter({ logTplParamKeys, logTplParamValues }: AnswerSearch, template?: LogTemplate) {
  const places = String(logTplParamKeys ?? '').split(',').filter(Boolean).map(Number)
  const values = decode(String(logTplParamValues ?? '')).split(',')
  return ({ content, createTs }: ServiceLog) => places.every((place, index) => {
    const wanted = values[index] ?? ''
    if (place < 0) return isWritten(createTs, wanted.split('/'))
    const question = template?.content[place]
    const item = content.find(each => each.title === question?.title && each.type === question.type)
    return !!item && fits(item, wanted)
  })
}
