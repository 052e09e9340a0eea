import { reactive } from 'vue'

export interface PickerRow {
  text: string
  /** Shown above the text, such as the shop of a role. */
  group?: string
}

interface Question<Item> {
  title: string
  content: string
  items: Item[]
  describe: (item: Item) => PickerRow
}

/** In milliseconds: the second tap of a double tap must not choose from the next list. */
const settles = 300

/** A list to choose from, as a promise: `const merchant = await pick({ title: '请选择商户', items: merchants, … })`. */
export function usePicker() {
  const question = reactive({ isOpen: false, title: '', content: '', rows: [] as PickerRow[] })
  let resolveChoice: (position: number) => void = () => {}

  /** Resolves with the chosen item, or `undefined` if the list was closed. */
  async function pick<Item>({ title, content, items, describe }: Question<Item>): Promise<Item | undefined> {
    Object.assign(question, { isOpen: true, title, content, rows: items.map(describe) })
    const position = await new Promise<number>(resolve => (resolveChoice = resolve))
    question.isOpen = false
    return items[position]
  }

  let chosenAt = 0
  function choose(position: number) {
    if (Date.now() - chosenAt < settles) return
    chosenAt = Date.now()
    resolveChoice(position)
  }

  return { question, pick, choose, dismiss: () => resolveChoice(-1) }
}

export type Picker = ReturnType<typeof usePicker>
