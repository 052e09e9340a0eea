import type { CustomerAction } from '@/core/records/action'
import type { IconName } from '@/kit/icon/icon-names'
import { todoType } from '@/salon/follow-up-kinds/todo-type'
import { actionStates, type ActionState } from './states'

/** The symbol of a type of to-do: an icon or a short text, in the colour of its state. */
export interface Mark {
  icon?: IconName
  text: string
  color?: string
}

export function markOf(action: CustomerAction, state?: ActionState): Mark {
  const { icon, shortName, name } = todoType(action) ?? {}
  return { icon, text: shortName || name || '', color: state && actionStates[state].color }
}
