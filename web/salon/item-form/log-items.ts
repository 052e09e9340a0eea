import { getNow } from '@/core/format/clock'
import { formatTime } from '@/core/format/dates'
import { parseJson } from '@/core/json'
import type { LogItem, LogPicture } from '@/core/records/service-log'
import {
  keepOffered,
  readBlanks,
  picturePaths,
  readMarks,
  readMoment,
  readParts,
  keepTexts,
  sameTexts,
  writeBlanks,
  writeMarks,
  type Choice,
  type FormItem,
  type MomentPattern,
  type Question,
  type Read,
} from './items'

const patterns: Record<string, MomentPattern> = { day: 'YYYY-MM-DD', time: 'HH:mm:ss' }

/** Returns the options of an item whose options are all pictures. */
const picturesOf = ({ options = [] }: LogItem) => options as LogPicture[]

const toChoice = (option: string | LogPicture): Choice =>
  typeof option === 'string'
    ? { value: option, label: option }
    : { value: option.value || option.name || '', label: option.name ?? '', picture: option.imgSrc }

function readQuestion(item: LogItem): Question {
  const { type, options = [] } = item
  switch (type) {
    case 'number':
      return { kind: 'number', decimals: 2 }
    case 'radio':
    case 'checkbox':
      return { kind: 'choices', choices: options.map(toChoice), several: type === 'checkbox' }
    case 'RADIO_IMG':
    case 'CHECKBOX_IMG':
      return { kind: 'pictureChoices', choices: options.map(toChoice), several: type === 'CHECKBOX_IMG' }
    case 'date':
      return { kind: 'moment', pattern: patterns[item.format ?? ''] ?? 'YYYY-MM-DD HH:mm:ss' }
    case 'img':
      return { kind: 'pictures' }
    case 'SIGN':
      return { kind: 'signature', ink: item.color || '#333333' }
    case 'EXAMPLE_IMG':
      return { kind: 'marks', originals: picturePaths(picturesOf(item)) }
    case 'TEXT_INPUT':
      return { kind: 'blanks', parts: readParts(item.inputText) }
    // Unknown types are shown as text, so that a newer server doesn't break a page of logs.
    default:
      return { kind: 'text', isLong: item.lineNum === 'many', placeholder: item.tooltip }
  }
}

function parseList<Entry>(value: unknown) {
  const list = typeof value === 'string' ? parseJson(value) : value
  return (Array.isArray(list) ? list : []) as Entry[]
}

function readAnswer(question: Question, item: LogItem): string[] {
  const { value } = item
  switch (question.kind) {
    case 'text': {
      const list = item.type === 'text' ? [] : parseList(value)
      return keepTexts(list.length ? list : [value])
    }
    case 'number':
      return keepTexts([value])
    case 'moment':
      return readMoment(value, question.pattern)
    case 'blanks':
      return readBlanks(question.parts, parseList(value))
    case 'marks':
      return readMarks(picturesOf(item), parseList(value))
    default:
      return keepTexts(item.type === 'radio' ? [value] : parseList(value))
  }
}

const hints: Partial<Record<LogItem['type'], string>> = { RADIO_IMG: '单选', CHECKBOX_IMG: '多选' }

export function readLogItem(stored: LogItem): Read<LogItem> {
  const question = readQuestion(stored)
  const { title, required, type } = stored
  const demand = required ? `${title}是必填项` : undefined
  return { ...question, title, answer: readAnswer(question, stored), demand, hint: hints[type], stored }
}

const toJsonText = (list: readonly unknown[]) => (list.length ? JSON.stringify(list) : '')

/** Converts a date or time to the format of service logs. A time without a date is stored with today's date. */
function writeMoment([moment = '']: readonly string[], pattern: MomentPattern) {
  if (!moment) return ''
  if (pattern === 'HH:mm:ss') return `${formatTime(getNow())} ${moment}`
  return formatTime(moment, pattern === 'YYYY-MM-DD' ? 'YYYY/MM/DD' : 'YYYY/MM/DD HH:mm')
}

/** Converts the answer in `item` to the format of service logs. `stored` only provides the type and the options. */
function writeAnswer(item: FormItem, stored: LogItem): string {
  const { answer } = item
  switch (item.kind) {
    case 'text':
    case 'number':
      return answer[0] ?? ''
    case 'choices':
      return stored.type === 'radio' ? (answer[0] ?? '') : toJsonText(keepOffered(item.choices, answer))
    case 'moment':
      return writeMoment(answer, item.pattern)
    case 'blanks':
      return toJsonText(writeBlanks(answer))
    case 'marks':
      return toJsonText(writeMarks(picturesOf(stored), answer))
    default:
      return toJsonText(answer)
  }
}

export function writeLogItem(item: Read<LogItem>): LogItem {
  const { stored } = item
  const isUntouched = stored.value && sameTexts(item.answer, readLogItem(stored).answer)
  return { ...stored, value: isUntouched ? stored.value : writeAnswer(item, stored) }
}
