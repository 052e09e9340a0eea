import { toImageUrl } from '@/core/images'
import type { ProfileAnswer, ProfileItem, ProfileOption, ProfileSet } from '@/core/records/profile'
import type { Id, YesNo } from '@/core/wire'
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
  type Question,
  type Read,
} from './items'

export type DescribeAttribute = (attribute: ProfileOption) => [label: string, value: string]

const describeAsStored: DescribeAttribute = ({ name = '', value }) => [name, value || '--']

/** Styles that the merchant can set for a heading. Others are ignored, because they could move the heading over the page. */
const headingStyles = ['color', 'fontSize', 'fontWeight', 'textAlign']
const toCamelCase = (name: string) => name.replace(/-(\w)/g, (_, letter: string) => letter.toUpperCase())
const readHeadingStyles = (css: ProfileItem['css']) =>
  Object.fromEntries(
    Object.entries(css ?? {})
      .map(([name, value]) => [toCamelCase(name), value])
      .filter(([name]) => headingStyles.includes(name!)),
  )

const toChoice = ({ value, option, name, imgSrc }: ProfileOption): Choice => {
  const label = option || name || ''
  return { value: value || label, label, picture: imgSrc }
}

const patterns = { DATE: 'YYYY-MM-DD', DATE_TIME: 'YYYY-MM-DD HH:mm', TIME: 'HH:mm' } as const

function readQuestion(item: ProfileItem, describeAttribute: DescribeAttribute): Question {
  const { type, isMultiLine, placeholder, css } = item
  const options = item.options ?? []
  switch (type) {
    case 'TEXT':
      return { kind: 'text', isLong: isMultiLine === 'Y', placeholder }
    case 'NUMBER':
      return { kind: 'number' }
    case 'RADIO':
    case 'CHECKBOX':
      return { kind: 'choices', choices: options.map(toChoice), several: type === 'CHECKBOX' }
    case 'RADIO_IMG':
    case 'CHECKBOX_IMG':
      return { kind: 'pictureChoices', choices: options.map(toChoice), several: type === 'CHECKBOX_IMG' }
    case 'DATE':
    case 'DATE_TIME':
    case 'TIME':
      return { kind: 'moment', pattern: patterns[type] }
    case 'IMG':
      return { kind: 'pictures' }
    case 'SIGN':
      return { kind: 'signature', ink: css?.color || '#333333' }
    case 'EXAMPLE_IMG':
      return { kind: 'marks', originals: picturePaths(options) }
    case 'TEXT_INPUT':
      return { kind: 'blanks', parts: readParts(item.inputText) }
    case 'CUSTOMER_ATTRIBUTE':
      return { kind: 'facts', facts: options.map(describeAttribute) }
    default:
      return { kind: 'heading', look: readHeadingStyles(css) }
  }
}

function readAnswer(question: Question, { options, content }: ProfileItem): string[] {
  const stored = Array.isArray(content) ? content : []
  switch (question.kind) {
    case 'moment':
      return readMoment(stored[0], question.pattern)
    case 'blanks':
      return readBlanks(question.parts, stored as { id: number; name: string }[])
    case 'marks':
      return readMarks(options ?? [], stored as ProfileOption[])
    default:
      return keepTexts(stored)
  }
}

function missingAnswerMessage({ title, isRequired }: ProfileItem, { kind }: Question) {
  if (isRequired !== 'Y' || kind === 'facts' || kind === 'heading') return undefined
  return `${title} ${kind === 'text' || kind === 'number' ? '还没有填写噢' : '还没有选择噢'}`
}

const hintOf = ({ type }: ProfileItem) => (type.startsWith('RADIO') ? '单选' : type.startsWith('CHECKBOX') ? '多选' : undefined)

/**
 * Converts an item of a customer's profile to the common format of forms. Items of unknown kinds become headings. Without
 * `describeAttribute`, the customer's attributes are shown as stored.
 */
export function readProfileItem(stored: ProfileItem, describeAttribute = describeAsStored): Read<ProfileItem> {
  const question = readQuestion(stored, describeAttribute)
  const { title } = stored
  return {
    ...question,
    title,
    answer: readAnswer(question, stored),
    demand: missingAnswerMessage(stored, question),
    hint: hintOf(stored),
    stored,
  }
}

type Content = ProfileAnswer['content']

/** Converts an answer to the format of profiles. `pictures` are the pictures on which the user can draw. */
function writeAnswer(item: FormItem, pictures: ProfileOption[]): Content {
  const { answer } = item
  switch (item.kind) {
    case 'choices':
      return keepOffered(item.choices, answer)
    case 'pictureChoices':
      return answer.filter(value => item.choices.some(choice => choice.value === value))
    case 'pictures':
      return answer.map(path => toImageUrl(path))
    case 'blanks':
      return writeBlanks(answer)
    case 'marks':
      return writeMarks(pictures, answer)
    case 'facts':
    case 'heading':
      return []
    default:
      return answer.filter(Boolean)
  }
}

export function writeContent(item: Read<ProfileItem>): Content {
  const { stored } = item
  const isUntouched = stored.content?.length && sameTexts(item.answer, readProfileItem(stored).answer)
  return isUntouched ? stored.content! : writeAnswer(item, stored.options ?? [])
}

/** Whether the user has changed an answer. Only changed answers are saved, because the customer or a colleague may have changed others. */
export const isAnswerChanged = ({ answer, stored }: Read<ProfileItem>) => !sameTexts(answer, readProfileItem(stored).answer)

/** Returns a question with the latest drawings on its pictures, except for pictures on which the user has drawn. */
function mergeMarks(item: Read<ProfileItem>, latest?: ProfileItem): Read<ProfileItem> {
  if (item.kind !== 'marks' || !latest) return item
  const before = readProfileItem(item.stored).answer
  const now = readProfileItem(latest).answer
  return { ...item, answer: item.answer.map((path, place) => (path === (before[place] ?? '') ? (now[place] ?? '') : path)) }
}

/**
 * Returns the latest version of those questions for which saving `items` would remove an answer that the customer or a colleague has
 * entered since the user opened the form. An answer isn't removed if the user's own answer contains it.
 */
export function findReplacedAnswers(items: readonly Read<ProfileItem>[], latest: readonly ProfileItem[]): FormItem[] {
  return items.flatMap(item => {
    const current = latest.find(({ profileItemId }) => profileItemId === item.stored.profileItemId)
    if (!current) return []
    const now = readProfileItem(current)
    const kept = [...readProfileItem(item.stored).answer, ...mergeMarks(item, current).answer]
    const isKept = (text: string) =>
      kept.includes(text)
      || (now.kind === 'text' && item.answer.some(typed => typed.includes(text)))
      || (now.kind === 'marks' && now.originals.includes(text))
    return now.answer.every(text => !text || isKept(text)) ? [] : now
  })
}

interface ProfileTarget {
  profileSetId: ProfileSet['id']
  shopId?: Id
  isScan: YesNo
  /** The latest items from the server, which can contain a colleague's changes. */
  latest?: ProfileSet['itemList']
}

/**
 * Converts `items` to the answers that the server saves. Only pass items that the user has changed. Cleared answers are included, so that
 * the server removes them.
 */
export function writeProfile(
  items: readonly Read<ProfileItem>[],
  { profileSetId, shopId, isScan, latest }: ProfileTarget,
): ProfileAnswer[] {
  return items.map(item => {
    const { profileItemId, type } = item.stored
    const current = latest?.find(each => each.profileItemId === profileItemId)
    // If the question got its first answer after the form was loaded, only its latest version has an id.
    const id = item.stored.id ?? current?.id
    return { id, profileSetId, shopId, profileItemId, type, content: writeContent(mergeMarks(item, current)), isScan }
  })
}
