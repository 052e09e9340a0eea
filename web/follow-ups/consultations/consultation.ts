import type { ConsultationDetail, ConsultFormItem } from '@/core/records/consultation'

const sum = (items: NonNullable<ConsultationDetail['propertyList']>) => items.reduce((total, { amount }) => total + amount, 0)

/** The total amounts of the items that the customer bought and of those they didn't. */
export function totalsOf({ propertyList }: ConsultationDetail) {
  const items = propertyList ?? []
  return {
    bought: sum(items.filter(({ status }) => status === 'SUCCESS')),
    notBought: sum(items.filter(({ status }) => status !== 'SUCCESS')),
  }
}

export const itemsText = (list?: { item?: { name: string }[] }[] | null) =>
  (list ?? []).map(({ item }) => (item ?? []).map(({ name }) => name).join()).join('、') || '--'

/** The answer to a question of the form: a text, or the chosen options with their pictures. `undefined` if it is empty. */
export function answerOf({ id, type, content, options = [] }: ConsultFormItem) {
  const [first] = content ?? []
  if (first === undefined || first === '' || (type === 'DATE' && id === -1)) return undefined
  const chosen = options.filter(({ value }) => content!.some(answer => String(answer) === String(value)))
  if (type.endsWith('_IMG')) return { pictures: chosen }
  if (type === 'RADIO' || type === 'CHECKBOX') return { text: chosen.map(({ option }) => option).join(', ') }
  return { text: String(first) }
}
