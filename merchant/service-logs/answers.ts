import type { EpochMs } from '@/core/wire'
import type { LogItem, LogTemplate, ServiceLog } from '../salon/records'
import { midnight } from '../salon/time'
import { listOf } from '../scope'
import type { Scope } from './visits'

/** Value in place of a question's index that searches for the day on which a log was written. */
const creationDate = -1

/** Search for logs by their answers. The keys are indexes of questions in the log template, or `creationDate`. */
export interface AnswerSearch {
  logTplParamKeys?: unknown
  /**
   * Wanted values, one for each key, joined with ",". A value can consist of two bounds or several options, joined with "/". Inside of
   * values, these characters are "%2C" and "%2F".
   */
  logTplParamValues?: unknown
}

function decodeText(text: string) {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}

function parseJsonList(value = ''): unknown[] {
  try {
    const list: unknown = JSON.parse(value)
    return Array.isArray(list) ? list : [value]
  } catch {
    return value ? [value] : []
  }
}

function isBetween<Value>(value: Value, [from = '', until = '']: string[], read: (bound: string) => Value) {
  const isOpen = (bound: string) => !bound || bound === 'null'
  return (isOpen(from) || value >= read(from)) && (isOpen(until) || value <= read(until))
}

/** Returns a date such as "2026/03/18" with hyphens, so that dates can be compared as texts. */
const normaliseDate = (date: string) => date.replaceAll('/', '-')

function matchesAnswer({ type, format, options = [], value = '' }: LogItem, wanted: string) {
  const parts = wanted.split('/').map(decodeText)
  const word = decodeText(wanted).toLowerCase()
  switch (type) {
    case 'number':
      return value !== '' && isBetween(Number(value), parts, Number)
    case 'date': {
      // A time of day is stored as a text after a date, for example "2026-01-01 18:30:00".
      const answer = format === 'time' ? value.split(' ').at(-1)! : normaliseDate(value).slice(0, 10)
      return (
        value !== '' && isBetween(answer.slice(0, 10), parts, bound => (format === 'time' ? bound.padEnd(8, ':00') : normaliseDate(bound)))
      )
    }
    case 'radio':
      return parts.includes(value)
    case 'checkbox':
      return parseJsonList(value).some(each => parts.includes(String(each)))
    case 'RADIO_IMG':
    case 'CHECKBOX_IMG': {
      const names = options.flatMap(option =>
        typeof option !== 'string' && parseJsonList(value).includes(option.value) ? (option.name ?? []) : [],
      )
      return names.some(name => parts.includes(name))
    }
    case 'TEXT_INPUT':
      return parseJsonList(value).some(blank =>
        String((blank as { name?: unknown }).name)
          .toLowerCase()
          .includes(word),
      )
    default:
      return value.toLowerCase().includes(word)
  }
}

const isCreatedBetween = (createTs: EpochMs, days: string[]) =>
  isBetween(midnight(createTs), days, day => new Date(normaliseDate(day).replaceAll('-', '/')).getTime())

const readKeys = (keys: unknown) => listOf(keys).map(Number)

/**
 * Returns the scope for a search by answers. If logs are searched by the day on which they were written, the scope covers visits of any
 * time.
 */
export const searchScope = (scope: Scope, { logTplParamKeys }: AnswerSearch): Scope =>
  readKeys(logTplParamKeys).includes(creationDate) ? { ...scope, from: 0, until: Infinity } : scope

/**
 * Returns a function that tells whether a log matches the search. Questions are compared by title and type, because the template may have
 * changed since the log was written.
 */
export function answerFilter({ logTplParamKeys, logTplParamValues }: AnswerSearch, template?: LogTemplate) {
  const indexes = readKeys(logTplParamKeys)
  const values = decodeText(String(logTplParamValues ?? '')).split(',')
  return ({ content, createTs }: ServiceLog) =>
    indexes.every((place, index) => {
      const wanted = values[index] ?? ''
      if (place === creationDate) return isCreatedBetween(createTs, wanted.split('/'))
      const question = template?.content[place]
      const item = content.find(each => each.title === question?.title && each.type === question.type)
      return !!item && matchesAnswer(item, wanted)
    })
}
