import { useModel } from '@/core/metadata/use-model'
import type { ActionType, CustomerAction } from '@/core/records/action'

export const todoType = ({ type }: Pick<CustomerAction, 'type'>) => useModel('actionType').value.find(({ code }) => code === type)

/** Returns the name of a to-do's type. If the merchant has deleted the type, this is the name that is stored in the to-do. */
export const todoTypeName = (todo: Pick<CustomerAction, 'type' | 'typeName'>) => todoType(todo)?.name ?? todo.typeName ?? ''

/** Whether employees can add to-dos of a type and delete them: the merchant's own types, calls and text messages. */
export const isManual = ({ isDefault, code = '' }: ActionType) => isDefault !== 'Y' || ['CALL', 'SMS'].includes(code)
