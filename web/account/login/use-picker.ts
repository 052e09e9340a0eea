import { reactive } from 'vue'

export interface PickerRow {
  text: string
  /** What it belongs to, above the text. */
  group?: string
}

interface Question<Item> {
  title: string
  content: string
  items: Item[]
  describe: (item: Item) => PickerRow
}

/** The second half of a double tap is no answer to the question that follows. */
const settles = 300

/** A list to choose from that one awaits: `const merchant = await pick({ title: '请选择商户', items: merchants, … })`. */
export function usePicker() {
  const question = reactive({ isOpen: false, title: '', content: '', rows: [] as PickerRow[] })
  let answer: (position: number) => void = () => {}

  /** Answers with what was tapped, or with nothing when the list was closed by the back key. */
  async function pick<Item>({ title, content, items, describe }: Question<Item>): Promise<Item | undefined> {
    Object.assign(question, { isOpen: true, title, content, rows: items.map(describe) })
    const position = await new Promise<number>(resolve => (answer = resolve))
    question.isOpen = false
    return items[position]
  }

  let chosenAt = 0
  function choose(position: number) {
    if (Date.now() - chosenAt < settles) return
    chosenAt = Date.now()
    answer(position)
  }

  return { question, pick, choose, dismiss: () => answer(-1) }
}

export type Picker = ReturnType<typeof usePicker>
