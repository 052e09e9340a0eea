import { expect, test } from 'vitest'
import { mergeChanges } from './merge-changes'

const early = { id: 1, name: '早班', from: '9:00' }
const late = { id: 2, name: '晚班', from: '12:00' }
const added = { name: '周末班', from: '10:00' }

test.each<[string, object, object, object, object]>([
  ['another field', { remark: '', bed: 1 }, { remark: '怕冷', bed: 1 }, { remark: '', bed: 2 }, { remark: '怕冷', bed: 2 }],
  ['the same field', { remark: '' }, { remark: '怕冷' }, { remark: '怕热' }, { remark: '怕冷' }],
  [
    'another employee with the same name',
    { staff: { id: 1, name: '李' } },
    { staff: { id: 2, name: '李' } },
    { staff: { id: 3, name: '王' } },
    { staff: { id: 2, name: '李' } },
  ],
  [
    'another record of a list',
    { list: [early, late] },
    { list: [{ ...early, name: '早' }, late] },
    { list: [early, { ...late, from: '13:00' }] },
    {
      list: [
        { ...early, name: '早' },
        { ...late, from: '13:00' },
      ],
    },
  ],
  ['a deleted record', { list: [early, late] }, { list: [early, late, added] }, { list: [late] }, { list: [late, added] }],
  [
    'a deleted record that the user has changed',
    { list: [early, late] },
    { list: [{ ...early, name: '早' }, late] },
    { list: [late] },
    { list: [{ ...early, name: '早' }, late] },
  ],
  ['a new record, while the user deletes one', { list: [early] }, { list: [] }, { list: [early, late] }, { list: [late] }],
  ['a list without ids', ['a', 'b'], ['b', 'a'], ['a', 'b', 'c'], ['b', 'a']],
])('a colleague changes %s', (_, before, mine, latest, merged) => expect(mergeChanges(before, mine, latest)).toEqual(merged))
