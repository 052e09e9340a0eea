import { readTime } from '@/core/format/dates'
import type { Id } from '@/core/wire'
import { clampDecimal, isSignedDecimal } from '@/kit/validate'

/** Something to choose, perhaps with a picture of it. */
export interface Choice {
  value: string
  label: string
  picture?: string
}

/** How a moment is written and shown, which also says whether its day, its time or both are asked for. */
export type MomentPattern = 'YYYY-MM-DD' | 'YYYY-MM-DD HH:mm' | 'YYYY-MM-DD HH:mm:ss' | 'HH:mm' | 'HH:mm:ss'

/** What is asked, and what the texts of its answer are. */
export type Question =
  | { kind: 'text'; isLong?: boolean; placeholder?: string }
  | { kind: 'number'; decimals?: number }
  /** The values of what was chosen. */
  | { kind: 'choices'; choices: Choice[]; several?: boolean }
  | { kind: 'pictureChoices'; choices: Choice[]; several?: boolean }
  | { kind: 'moment'; pattern: MomentPattern }
  /** Paths. */
  | { kind: 'pictures' }
  | { kind: 'signature'; ink: string }
  /** Of each picture to mark the marked one. */
  | { kind: 'marks'; clean: string[] }
  /** What stands in each part of the text; the fixed ones are nobody's answer, and empty. */
  | { kind: 'blanks'; parts: { fixed?: string }[] }
  /** Nothing to fill in: what is known of the customer, and a heading. */
  | { kind: 'facts'; facts: [label: string, value: string][] }
  | { kind: 'heading'; look: Record<string, string> }

/**
 * A question of a form that the merchant has made, with its answer, as texts whatever it asks for. The records that hold
 * such forms have names and texts of their own for all this: `profile-items.ts` and `log-items.ts` read and write them.
 */
export type FormItem = Question & {
  title: string
  answer: string[]
  /** It must be answered: this is said when it isn't. */
  demand?: string
  /** A word on how to answer, such as "多选". */
  hint?: string
}

export type ItemOf<Kind extends Question['kind']> = Extract<FormItem, { kind: Kind }>

/** An item with the record it was read from, which is kept to write it again. */
export type Read<Stored> = FormItem & { stored: Stored }

/** Stands in blanks that nobody has filled in. */
const emptyBlank = '#填空#'

export const isAnswered = ({ answer }: FormItem) => answer.some(text => text && text !== emptyBlank)

/** An answer in words. What was chosen reads as it was offered; a missing one is "--". */
export function answerText(item: FormItem) {
  if (item.kind !== 'choices') return item.answer.filter(Boolean).join('、') || '--'
  const chosen = item.choices.filter(({ value }) => item.answer.includes(value))
  return chosen.map(({ label }) => label).join('、') || '--'
}

/** Says that a text isn't a number; nothing while it may still become one. */
export const numberFault = (title: string, typed: string, isDone = false) =>
  (isDone ? isSignedDecimal(typed) : /^[+-]?(\d+\.?\d*)?$/.test(typed)) ? undefined : `${title}项填写的必须是数字`

/** What keeps the form from being sent: the first item with a fault, and the words for it. */
export function findFault(items: readonly FormItem[]): { place: number; text: string } | undefined {
  for (const [place, item] of items.entries()) {
    // Who leaves a picture as it is says that there is nothing to mark.
    if (item.demand && !isAnswered(item) && item.kind !== 'marks') return { place, text: item.demand }
    const fault = item.kind === 'number' && item.answer[0] && numberFault(item.title, item.answer[0], true)
    if (fault) return { place, text: fault }
  }
}

/** Whose the form's pictures are. */
export interface PictureHome {
  shopId?: Id
  /** Names saved pictures. */
  fileName?: string
  /** Where pictures go that are added by somebody without an account. */
  address?: string
}

const largest = 99_999_999

/** A typed number without the decimals that its record has no room for. */
export function cutDecimals(typed: string, decimals = Infinity) {
  if ((typed.split('.')[1] ?? '').length <= decimals) return typed
  const [sign] = /^[+-]?/.exec(typed)!
  return sign + clampDecimal(typed.slice(sign.length), decimals, largest)
}

export const sameTexts = (one: readonly string[], other: readonly string[]) =>
  one.length === other.length && one.every((text, place) => text === other[place])

/** The texts of a stored list, whatever else has got into it. */
export const readTexts = (list: readonly unknown[]) =>
  list.flatMap(text => (text && typeof text !== 'object' ? [String(text)] : []))

/** A moment in the pattern of its question, nothing when it can't be read. A time may stand without a day. */
export function readMoment(text: unknown, pattern: MomentPattern): string[] {
  const time = typeof text === 'string' && /^\d{1,2}:\d\d/.test(text) ? `2000-01-01 ${text}` : text
  const moment = readTime(time as string)
  return moment ? [moment.format(pattern)] : []
}

/** Of a list with several answers only what can still be chosen counts, in the order in which it's offered. */
export const inOrder = (choices: readonly Choice[], answer: readonly string[]) =>
  choices.map(({ value }) => value).filter(value => answer.includes(value))

/** Parts of a text with blanks, as records have them: an answer names the place of its blank among all parts. */
interface Part {
  key: 'text' | 'input'
  value?: string
}
interface Blank {
  id: number
  name: string
}

export const readParts = (parts?: readonly Part[] | null) =>
  (parts ?? []).map(({ key, value = '' }) => (key === 'input' ? {} : { fixed: value.replace(/[\r\n]+/g, '') }))

export const readBlanks = (parts: readonly { fixed?: string }[], stored: readonly Partial<Blank>[]) =>
  parts.map(({ fixed }, place) => (fixed === undefined && stored.find(blank => blank?.id === place)?.name) || '')

export const writeBlanks = (answer: readonly string[]): Blank[] =>
  answer.flatMap((name, id) => (name && name !== emptyBlank ? [{ id, name }] : []))

interface Picture {
  value?: string
  imgSrc?: string
}

export const readClean = (pictures: readonly Picture[]) => pictures.map(({ imgSrc = '' }) => imgSrc)

export const readMarks = (pictures: readonly Picture[], stored: readonly Picture[]) =>
  stored.length
    ? pictures.map(({ value }, place) => (value ? stored.find(each => each?.value === value) : stored[place])?.imgSrc ?? '')
    : []

export const writeMarks = <Known extends Picture>(pictures: readonly Known[], answer: readonly string[]): Known[] =>
  pictures.map((picture, place) => ({ ...picture, imgSrc: answer[place] || picture.imgSrc }))
