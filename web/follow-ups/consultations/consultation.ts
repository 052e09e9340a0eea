import type { ConsultationDetail, ConsultFormItem } from '@/core/records/consultation'
import { isSold } from '@/salon/consultation-result'

/** Returns the total price of the items. If a price is missing, returns `NaN`, which is shown as "--". */
const sumPrices = (items: NonNullable<ConsultationDetail['propertyList']>) => items.reduce((total, { amount = NaN }) => total + amount, 0)

/** Returns the total prices of the sold and of the unsold items, in fen. A total is `NaN` if the price of one of its items is unknown. */
export function sumAmounts({ propertyList }: ConsultationDetail): { bought: number; notBought: number } {
  const items = propertyList ?? []
  return {
    bought: sumPrices(items.filter(isSold)),
    notBought: sumPrices(items.filter(item => !isSold(item))),
  }
}

export const itemsText = (list?: { item?: { name: string }[] }[] | null) =>
  (list ?? []).map(({ item }) => (item ?? []).map(({ name }) => name).join()).join('、') || '--'

/** Answer for display: a text or, for questions whose options are pictures, the chosen options. */
interface DisplayedAnswer {
  text?: string
  pictures?: ConsultFormItem['options']
}

/** Returns the answer to a question. Returns `undefined` without an answer, and for the date with the id -1, which is never displayed. */
export function readAnswer({ id, type, content, options = [] }: ConsultFormItem): DisplayedAnswer | undefined {
  const [first] = content ?? []
  if (first === undefined || first === '' || (type === 'DATE' && id === -1)) return undefined
  const isChosen = (answer: unknown, { value }: (typeof options)[number]) => String(answer) === String(value)
  if (type.endsWith('_IMG')) return { pictures: options.filter(option => content!.some(answer => isChosen(answer, option))) }
  if (type === 'RADIO' || type === 'CHECKBOX') {
    const chosen = content!.flatMap(answer => options.find(option => isChosen(answer, option)) ?? [])
    return { text: chosen.map(({ option }) => option).join(', ') }
  }
  return { text: String(first) }
}
