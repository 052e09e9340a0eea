import { beforeEach, expect, test } from 'vitest'
import { provideStandIns } from '@/core/test-services'
import { toCreationRequest, findMistake, type NewCustomer } from './new-customer'

beforeEach(() => provideStandIns({ metadata: { getInterConfig: () => ({ countryCode: 'CN' }) } }))

const typed: NewCustomer = {
  name: ' 林若曦',
  mobile: '13900000001',
  no: 'A12',
  gender: 'F',
  departmentNo: '',
  sourceCode: 'WALK_IN',
  users: [],
  remark: '',
}

test.each<[Partial<NewCustomer>, string]>([
  [{}, ''],
  [{ name: ' ' }, '请输入姓名！'],
  [{ mobile: '' }, '请输入手机号！'],
  [{ mobile: '139' }, '非法手机号码！'],
  [{ mobile: '23900000001' }, '非法手机号码！'],
  [{ sourceCode: '' }, '请选择顾客来源'],
  [{ no: '1234567890123' }, '请输入12位以内的数字或字母'],
  [{ no: '档案1' }, '请输入12位以内的数字或字母'],
])('%j: %s', (wrong, mistake) => expect(findMistake({ ...typed, ...wrong }, false)).toBe(mistake))

test('a shop with departments wants one', () => expect(findMistake(typed, true)).toBe('请选择顾客部门！'))

const sent = { name: '林若曦', mobile: '13900000001', no: 'A12', gender: 'F', departmentNo: '', sourceCode: 'WALK_IN', shopId: 11 }
const inviter = { id: 5, name: '周芷晴' }

test.each<[string, Partial<NewCustomer>, number | undefined, object, object]>([
  ['the least', {}, 11, {}, sent],
  ['at head office', {}, undefined, {}, { ...sent, shopId: null }],
  ['with a birthday', { birthDay: '02-30', birthType: 'L' }, 11, {}, { ...sent, birthDay: '02-30', birthType: 'L' }],
  ['with a year alone', { birthYear: 1990, birthType: 'L' }, 11, {}, { ...sent, birthYear: 1990 }],
  ['with an inviter', { sourceCode: 'INVITE', inviter }, 11, {}, { ...sent, sourceCode: 'INVITE', inviteCustomerId: 5 }],
  ['with an inviter, but another source', { inviter }, 11, {}, sent],
  [
    'by a beautician',
    { remark: '怕疼', users: [{ positionNo: 'SECOND', no: 'B7' }] },
    11,
    { managerRole: 'SECOND', no: 'B7' },
    { ...sent, remark: ['怕疼'], distributionSubUserNo: 'B7', users: [{ positionNo: 'SECOND', no: 'B7' }] },
  ],
])('registers a customer %s', (_, more, shopId, me, body) => expect(toCreationRequest({ ...typed, ...more }, shopId, me)).toEqual(body))
