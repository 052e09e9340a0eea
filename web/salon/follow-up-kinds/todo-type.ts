import { useModel } from '@/core/metadata/use-model'
import type { ActionType, CustomerAction } from '@/core/records/action'

/** The merchant's name, icon and short name for a to-do's type. */
export const todoType = ({ type }: Pick<CustomerAction, 'type'>) => useModel('actionType').value.find(({ code }) => code === type)

/** If the merchant has given up the type, the to-do still has its name. */
export const todoTypeName = (todo: Pick<CustomerAction, 'type' | 'typeName'>) => todoType(todo)?.name ?? todo.typeName ?? ''

/** Whether employees can add to-dos of a type and delete them: the merchant's own types, calls and text messages. */
export const isManual = ({ isDefault, code = '' }: ActionType) => isDefault !== 'Y' || ['CALL', 'SMS'].includes(code)
