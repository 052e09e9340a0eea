import type { CustomerAction } from '@/core/records/action'
import type { NewTodoFor } from './use-new-todo'

export interface TodoPanelProps extends NewTodoFor {
  todos?: readonly CustomerAction[]
  /** Today's other to-dos of any customer. After finishing a to-do, the user can continue with the next of these. */
  queue?: readonly CustomerAction[]
  readOnly?: boolean
  hidesAdding?: boolean
  showsAdviser?: boolean
}
