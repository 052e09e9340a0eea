import { expect, test } from 'vitest'
import type { CustomerScheme } from '../use-member-list-state'
import { classFigures, countMembers } from './class-figures'

const classes = ['STAGE POTENTIAL', 'STAGE TRIAL', 'STAGE MEMBER', 'STAGE DANGER', 'SKIN DRY', 'SKIN OILY', 'VALUE A']
const scheme = {
  classifyType: ['STAGE', 'SKIN', 'VALUE'].map(code => ({ code, name: code })),
  classify: classes.map(each => each.split(' ')).map(([typeCode, code]) => ({ typeCode, code })),
} as CustomerScheme

test('every class the shop uses has its figure, also when the answer leaves it out', () => {
  const groups = classFigures(
    [
      { classifyTypeCode: 'OTHER', detail: [{ classifyCode: 'X', count: 9 }] },
      { classifyTypeCode: 'VALUE', detail: [{ classifyCode: 'A', count: 5 }] },
      {
        classifyTypeCode: 'STAGE',
        detail: [
          ['TRIAL', 4],
          ['DANGER', 2],
          ['MEMBER', 30],
        ].map(([code, count]) => ({ classifyCode: String(code), count: Number(count) })),
      },
    ],
    scheme,
  )
  const lines = groups.map(({ code, classes }) => `${code}: ${classes.map(each => `${each.code} ${each.count}`).join()}`)
  expect(lines).toEqual(['VALUE: A 5', 'STAGE: MEMBER 30,DANGER 2,POTENTIAL 0,TRIAL 4', 'SKIN: DRY 0,OILY 0'])
  expect(countMembers(groups[1]!)).toBe(32)
})
