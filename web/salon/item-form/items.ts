import { readTime } from '@/core/format/dates'
import type { Id } from '@/core/wire'
import { clampDecimal, isSignedDecimal } from '@/kit/validate'

export interface Choice {
  value: string
  label: string
  picture?: string
}

/** Format of a date or time. It also decides whether the user enters a date, a time, or both. */
export type MomentPattern = 'YYYY-MM-DD' | 'YYYY-MM-DD HH:mm' | 'YYYY-MM-DD HH:mm:ss' | 'HH:mm' | 'HH:mm:ss'

/** The kind of an item with its settings. The comments say which texts the `answer` contains. */
export type Question =
  | { kind: 'text'; isLong?: boolean; placeholder?: string; maxLength?: number }
  | { kind: 'number'; decimals?: number }
  /** Answer: the values of the chosen options. */
  | { kind: 'choices'; choices: Choice[]; several?: boolean }
  | { kind: 'pictureChoices'; choices: Choice[]; several?: boolean }
  | { kind: 'moment'; pattern: MomentPattern }
  /** Answer: the paths of the pictures. */
  | { kind: 'pictures' }
  | { kind: 'signature'; ink: string }
  /** Pictures to draw on. Answer: for each path in `originals`, the path of the copy with the user's drawings. */
  | { kind: 'marks'; originals: string[] }
  /** A text with blanks to fill in. Answer: for each part, what the user entered, or "" if the part is fixed text. */
  | { kind: 'blanks'; parts: { fixed?: string }[] }
  /** Not a question, but information about the customer. */
  | { kind: 'facts'; facts: [label: string, value: string][] }
  | { kind: 'heading'; look: Record<string, string> }

/**
 * An item of a form that the merchant has made, with its answer as a list of texts. The records that contain such forms use
 * different formats: `profile-items.ts` and `log-items.ts` convert them.
 */
export type FormItem = Question & {
  title: string
  answer: string[]
  /** Error message if a required item isn't answered. Optional items have none. */
  demand?: string
  hint?: string
}

export type ItemOf<Kind extends Question['kind']> = Extract<FormItem, { kind: Kind }>

/** An item with the stored record from which it was read. The record is needed to write the item back. */
export type Read<Stored> = FormItem & { stored: Stored }

/** Placeholder in stored texts for an empty blank. */
const emptyBlank = '#填空#'

export const isAnswered = ({ answer }: FormItem) => answer.some(text => text && text !== emptyBlank)

/**
 * Returns the answer of an item as a text. Options are returned by their labels, also those with pictures; uploaded and drawn pictures by
 * their paths.
 */
export function answerText(item: FormItem) {
  if (item.kind !== 'choices' && item.kind !== 'pictureChoices') return item.answer.filter(Boolean).join('、') || '--'
  const chosen = item.choices.filter(({ value }) => item.answer.includes(value))
  return chosen.map(({ label }) => label).join('、') || '--'
}

/**
 * Returns an error message if a text isn't a number. While the user is typing (`isDone` is `false`), incomplete numbers such as "-" are
 * allowed.
 */
export const numberFault = (title: string, typed: string, isDone = false) =>
  (isDone ? isSignedDecimal(typed) : /^[+-]?(\d+\.?\d*)?$/.test(typed)) ? undefined : `${title}项填写的必须是数字`

/**
 * Returns the first item that is invalid, or required and not answered. Pictures to draw on never count as unanswered, because there may be
 * nothing to mark.
 */
export function findFault(items: readonly FormItem[]): { place: number; text: string } | undefined {
  for (const [place, item] of items.entries()) {
    if (item.demand && !isAnswered(item) && item.kind !== 'marks') return { place, text: item.demand }
    const fault = item.kind === 'number' && item.answer[0] && numberFault(item.title, item.answer[0], true)
    if (fault) return { place, text: fault }
  }
}

/** Where and how the pictures of a form are saved. */
export interface PictureHome {
  shopId?: Id
  fileName?: string
  /** Upload address if the customer fills in the form, because customers have no account. */
  address?: string
  /** Whether pictures keep their size, because details matter, such as those of the skin. */
  keepsSize?: boolean
}

const largest = 99_999_999

export function cutDecimals(typed: string, decimals = Infinity) {
  if ((typed.split('.')[1] ?? '').length <= decimals) return typed
  const [sign] = /^[+-]?/.exec(typed)!
  return sign + clampDecimal(typed.slice(sign.length), decimals, largest)
}

export const sameTexts = (one: readonly string[], other: readonly string[]) =>
  one.length === other.length && one.every((text, place) => text === other[place])

/** Returns the texts and numbers of a stored list as texts. Leaves out empty texts, the number 0, and objects. */
export const keepTexts = (list: readonly unknown[]) => list.flatMap(text => (text && typeof text !== 'object' ? [String(text)] : []))

export function readMoment(text: unknown, pattern: MomentPattern): string[] {
  const time = typeof text === 'string' && /^\d{1,2}:\d\d/.test(text) ? `2000-01-01 ${text}` : text
  const moment = readTime(time as string)
  return moment ? [moment.format(pattern)] : []
}

export const keepOffered = (choices: readonly Choice[], answer: readonly string[]) =>
  choices.map(({ value }) => value).filter(value => answer.includes(value))

/** A part of a stored text with blanks: either fixed text, or a blank that the user fills in. */
interface Part {
  key: 'text' | 'input'
  value?: string
}
/** The answer to a blank. `id` is the index of the blank among all parts. */
interface Blank {
  id: number
  name: string
}

/** Returns the parts of a text that has blanks to fill in. Parts without `fixed` are blanks. */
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

export const picturePaths = (pictures: readonly Picture[]) => pictures.map(({ imgSrc = '' }) => imgSrc)

/**
 * Returns the stored path for each picture: of the copy with the user's drawings or, if the user has drawn nothing on it, of the picture
 * itself.
 */
export const readMarks = (pictures: readonly Picture[], stored: readonly Picture[]) =>
  stored.length
    ? pictures.map(({ value }, place) => (value ? stored.find(each => each?.value === value) : stored[place])?.imgSrc ?? '')
    : []

export const writeMarks = <Known extends Picture>(pictures: readonly Known[], answer: readonly string[]): Known[] =>
  pictures.map((picture, place) => ({ ...picture, imgSrc: answer[place] || picture.imgSrc }))
