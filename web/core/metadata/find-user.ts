import type { Id } from '../wire'
import { useModel } from './use-model'

/** Returns an employee, or `undefined` if the configuration has none with this id. */
export const findUser = (userId?: Id | null) => useModel('user').value.find(({ id }) => id === userId)
