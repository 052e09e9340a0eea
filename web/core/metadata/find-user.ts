import type { Id } from '../wire'
import { useModel } from './use-model'

export const findUser = (userId?: Id | null) => useModel('user').value.find(({ id }) => id === userId)
