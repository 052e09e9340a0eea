import { expect, test } from 'vitest'
import type { CustomerAction } from '@/core/records/action'
import { findChanges } from './day-changes'

const actions = (...finished: boolean[]) =>
  finished.map((isFinished, id) => ({ id, actionStatus: isFinished ? 'FINISHED' : 'UNFINISHED' }) as CustomerAction)

test.each([
  [actions(false), actions(true), 'finished'],
  [actions(), actions(false), 'first'],
  [actions(true), actions(true, false), 'more'],
  [actions(true, false), actions(true), undefined],
  [actions(true), actions(true), undefined],
])('%j, then %j: %s', (before, now, change) => expect(findChanges(new Map([['a', before]]), new Map([['a', now]])).get('a')).toBe(change))
