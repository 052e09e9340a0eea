import type { ProfileAnswer, ProfileItemType, ProfileOption, ProfileSet } from '@/core/records/profile'
import type { YesNo } from '@/core/wire'
import { found, Refusal } from '../replies'
import { isDisplayOnly, type Form } from '../config/forms'
import type { Answer, Customer } from '../salon/records'
import type { Salon } from '../salon/salon'

type Item = Form['itemList'][number]
type Entry = ProfileAnswer['content'][number]

/**
 * Returns a picture's path on the image host, or `undefined` if `address` doesn't contain such a path. The host in the address isn't
 * checked.
 */
function readPicture(address: unknown): string | undefined {
  const path = String(address)
    .replace(/^https?:\/\/[^/]+\//, '')
    .split('?')[0]!
  return /^(site|upload\/\d+)\/[\w-]+(\/[\w-]+)*\.\w+$/.test(path) ? path : undefined
}

const keepIfMatching = (form: RegExp) => (entry: Entry) => (form.test(String(entry)) ? entry : undefined)
const keepIfOption = (entry: Entry, { options }: Item) =>
  options?.some(({ value, option }) => entry === (value || option)) ? entry : undefined

function parseMarkedPicture(entry: Entry, { options }: Item) {
  const { value, imgSrc } = entry as ProfileOption
  const option = options?.find(each => each.value === value)
  const picture = readPicture(imgSrc)
  return option && picture ? { ...option, imgSrc: picture } : undefined
}

function parseFilledBlank(entry: Entry, { inputText }: Item) {
  const { id, name } = entry as { id: number; name: string }
  return inputText?.[id]?.key === 'input' && typeof name === 'string' && name.length <= 200 ? { id, name } : undefined
}

const answerRules: Record<ProfileItemType, [most: number, read: (entry: Entry, item: Item) => Entry | undefined]> = {
  TEXT: [1, keepIfMatching(/^[^]{1,500}$/)],
  NUMBER: [1, keepIfMatching(/^-?\d+(\.\d+)?$/)],
  DATE: [1, keepIfMatching(/^\d{4}-\d\d-\d\d$/)],
  DATE_TIME: [1, keepIfMatching(/^\d{4}-\d\d-\d\d \d\d:\d\d$/)],
  TIME: [1, keepIfMatching(/^\d\d:\d\d$/)],
  RADIO: [1, keepIfOption],
  RADIO_IMG: [1, keepIfOption],
  CHECKBOX: [50, keepIfOption],
  CHECKBOX_IMG: [50, keepIfOption],
  IMG: [9, readPicture],
  SIGN: [1, readPicture],
  EXAMPLE_IMG: [9, parseMarkedPicture],
  TEXT_INPUT: [50, parseFilledBlank],
  ATTRIBUTE: [0, () => undefined],
  CUSTOMER_ATTRIBUTE: [0, () => undefined],
}

function parseAnswers(item: Item, content: unknown): ProfileAnswer['content'] {
  const [most, read] = answerRules[item.type]
  const entries = Array.isArray(content) ? (content as Entry[]) : []
  const kept = entries.map(entry => (entry === null ? undefined : read(entry, item)))
  if (!Array.isArray(content) || entries.length > most || kept.includes(undefined)) {
    throw new Refusal('INVALID_PARAMS', `${item.title} 填写不正确`)
  }
  return kept as Entry[]
}

export const merchantForms = ({ metadata }: Salon) => metadata.models.profileSet as Form[]

const findAnswers = ({ answers }: Salon, customer: Customer) => answers.where(({ customerId }) => customerId === customer.id)

export function readForm(salon: Salon, customer: Customer, form: Form): ProfileSet {
  const answers = new Map(findAnswers(salon, customer).map(answer => [answer.profileItemId, answer]))
  const itemList = form.itemList.map(item => {
    const { id, content } = answers.get(item.profileItemId) ?? {}
    return id ? { ...item, id, content } : item
  })
  const times = form.itemList.map(({ profileItemId }) => answers.get(profileItemId)?.lastUpdateTs ?? 0)
  return { ...form, itemList, lastUpdateTs: Math.max(...times) || undefined }
}

/**
 * Saves a customer's answers to the questions of one or several forms. Saves nothing if an answer is wrong, or if a required question of
 * these forms has no answer. `isScan` is "Y" if the customer has answered, not an employee.
 */
export function saveAnswers(salon: Salon, customer: Customer, answers: Partial<ProfileAnswer>[], isScan: YesNo) {
  const kept = new Map(findAnswers(salon, customer).map(answer => [answer.profileItemId, answer]))
  const items = new Map(merchantForms(salon).flatMap(({ id, itemList }) => itemList.map(item => [`${id}-${item.profileItemId}`, item])))
  const changes = answers.map(({ profileSetId = 0, profileItemId, content }): Omit<Answer, 'id'> => {
    const item = found(items.get(`${profileSetId}-${profileItemId}`))
    return {
      customerId: customer.id,
      profileSetId,
      profileItemId: item.profileItemId,
      content: parseAnswers(item, content),
      isScan,
      lastUpdateTs: Date.now(),
    }
  })

  const after = new Map([...kept, ...changes.map(change => [change.profileItemId, change] as const)])
  const filled = merchantForms(salon).filter(({ id }) => changes.some(({ profileSetId }) => profileSetId === id))
  const missing = filled
    .flatMap(({ itemList }) => itemList)
    .find(item => item.isRequired === 'Y' && !isDisplayOnly(item) && !after.get(item.profileItemId)?.content.length)
  if (missing) throw new Refusal('INVALID_PARAMS', `${missing.title} 还没有填写噢`)

  for (const change of changes) {
    const before = kept.get(change.profileItemId)
    if (before) Object.assign(before, change)
    else salon.answers.add(change)
  }
}

/** Returns how much of a customer's data and of all forms is filled in, in percent. */
export function profileCompletion(salon: Salon, customer: Customer) {
  const { name, mobile, gender, birthYear, birthDay, sourceCode, departmentNo } = customer
  const facts = [name, mobile, gender, birthYear, birthDay, sourceCode, departmentNo]
  const questions = merchantForms(salon)
    .flatMap(({ itemList }) => itemList)
    .filter(item => !isDisplayOnly(item))
  const answered = findAnswers(salon, customer).filter(({ content }) => content.length)
  return Math.round((100 * (facts.filter(Boolean).length + answered.length)) / (facts.length + questions.length))
}
