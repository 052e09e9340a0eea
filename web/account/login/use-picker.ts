import { reactive } from 'vue'

export interface PickerRow {
  text: string
  group?: string
}

interface Question<Item> {
  title: string
  content: string
  items: Item[]
  describe: (item: Item) => PickerRow
}

/** Milliseconds after a choice in which taps are ignored, so that a double tap doesn't also choose from the next list. */
const tapPause = 300

/**
 * Returns `pick`, which lets the user choose from a list: `const merchant = await pick({ title: '请选择商户', items: merchants, … })`. The other
 * results are for the sheet that shows the list.
 */
export function usePicker() {
  const question = reactive({ isOpen: false, title: '', content: '', rows: [] as PickerRow[] })
  let resolveChoice: (position: number) => void = () => {}

  async function pick<Item>({ title, content, items, describe }: Question<Item>): Promise<Item | undefined> {
    Object.assign(question, { isOpen: true, title, content, rows: items.map(describe) })
    const position = await new Promise<number>(resolve => (resolveChoice = resolve))
    question.isOpen = false
    return items[position]
  }

  let chosenAt = -Infinity
  function choose(position: number) {
    if (performance.now() - chosenAt < tapPause) return
    chosenAt = performance.now()
    resolveChoice(position)
  }

  return { question, pick, choose, dismiss: () => resolveChoice(-1) }
}

export type Picker = ReturnType<typeof usePicker>
