import type { CustomerAction } from '@/core/records/action'
import type { NewTodoFor } from './use-new-todo'

export interface TodoPanelProps extends NewTodoFor {
  todos?: readonly CustomerAction[]
  /**
   * Today's other to-dos, including those of other customers. After finishing a to-do, the user can continue with the next
   * unfinished one.
   */
  queue?: readonly CustomerAction[]
  readOnly?: boolean
  hidesAdding?: boolean
  closesAfterAdding?: boolean
  showsAdviser?: boolean
}
