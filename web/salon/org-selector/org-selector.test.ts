// @vitest-environment happy-dom
import { createApp, h, nextTick, reactive } from 'vue'
import { expect, test } from 'vitest'
import type { PositionNo, SignedInUser, StaffUser } from '@/core/records/staff'
import { provideStandIns } from '@/core/test-services'
import { useOrgSelector, type OrgOptions, type OrgSelectorState } from './use-org-selector'

const level = (positionNo: PositionNo, departmentNo = 'FACE') => ({ positionNo, departmentNo, no: 'L', name: '' })
const person = (id: number, no: string, shopId: number, positionNo: PositionNo, more = {}): StaffUser => ({
  id,
  no,
  name: `${no}@${shopId}`,
  shopId,
  departmentNo: 'FACE',
  levels: [level(positionNo)],
  ...more,
})

// Employees of different shops can have the same number, for example 11 and 21.
const lists = {
  shop: [
    { id: 1, name: '徐汇店' },
    { id: 2, name: '静安店' },
    { id: 3, name: '浦东店' },
  ],
  department: [
    { no: 'FACE', name: '美容部', shopId: 1 },
    { no: 'BODY', name: '养生部', shopId: 1 },
    { no: 'FACE', name: '美容部', shopId: 2 },
  ],
  user: [
    person(11, '101', 1, 'FIRST', { groupNo: 'g1' }),
    person(12, '102', 1, 'FIRST', { groupNo: 'g2', departmentNo: 'BODY', levels: [level('FIRST', 'BODY')] }),
    person(13, '201', 1, 'SECOND', { groupNo: 'g1' }),
    person(14, '202', 1, 'SECOND', { groupNo: 'g2', groupSubNo: 'g1' }),
    person(21, '101', 2, 'FIRST'),
    person(22, '201', 2, 'SECOND'),
    person(23, '202', 2, 'SECOND', { departmentNo: undefined }),
    person(31, '201', 3, 'SECOND'),
  ],
}

async function open(given: Partial<OrgOptions>, user: SignedInUser = { managerRole: 'MERCHANT' }) {
  provideStandIns({
    metadata: {
      getUser: async () => user,
      get: async () => ({
        position: [
          { id: 1, no: 'FIRST', name: '顾问' },
          { id: 2, no: 'SECOND', name: '美容师' },
        ],
      }),
      getPositionByShopId: (no: unknown) => ({ FIRST: '顾问', SECOND: '美容师' })[no as PositionNo],
    },
  })
  const options = reactive({ data: lists, nodeKey: 'no', asRole: '', empCheckMore: true, ...given }) as OrgOptions
  let org!: OrgSelectorState
  createApp({ setup: () => ((org = useOrgSelector(options)), () => h('i')) }).mount(document.createElement('div'))
  await new Promise(resolve => setTimeout(resolve))
  const listed = () => org.groups.value.map(group => group.user.map(each => each.user.id))
  const everybody = () => org.groups.value.flatMap(group => group.user)
  const tap = (id: number) => org.toggleEmployee(everybody().find(each => each.user.id === id)!)
  return { org, options, listed, tap }
}
const shop = (...ids: number[]) => ({ shop: ids })
const owner: SignedInUser = { managerRole: 'SHOP' }
const adviser = { managerRole: 'FIRST', id: 11 } as const
const inGroup = { ...adviser, groupNo: 'g1' }
const helpUser = [13, 11, 13].map(userId => ({ userId, shopId: 2, userShopId: 1 }))

test.each<[string, Partial<OrgOptions>, SignedInUser, number[][]]>([
  [
    'advisers first',
    { defaultData: shop(1) },
    owner,
    [
      [11, 12],
      [13, 14],
    ],
  ],
  ['those of one department', { defaultData: { ...shop(1), department: [{ no: 'BODY' }] } }, owner, [[12]]],
  ['no employees without a department', { defaultData: shop(2) }, owner, [[21], [22]]],
  ['no employees in a shop without departments', { defaultData: shop(3) }, owner, []],
  ['the group of an adviser, without other advisers', { defaultData: shop(1) }, inGroup, [[11], [13, 14]]],
  ['an adviser without a group', { defaultData: shop(1) }, adviser, [[11]]],
  [
    'all employees if another role is given',
    { defaultData: shop(1), asRole: 'SHOP' },
    adviser,
    [
      [11, 12],
      [13, 14],
    ],
  ],
  ['no employees if several shops are chosen', { defaultData: shop(1, 2), shopCheckMore: true, justShop: true }, owner, []],
  [
    'employees who have helped out, after the others',
    { defaultData: shop(2), shopCheckMore: true, data: { ...lists, helpUser } },
    owner,
    [[21], [22], [11], [13]],
  ],
])('lists %s', async (_, options, user, ids) => {
  expect((await open(options, user)).listed()).toEqual(ids)
})

test('distinguishes employees of two shops with the same number', async () => {
  const first = await open({ defaultData: shop(1, 2), shopCheckMore: true })
  first.tap(21)
  const selection = first.org.getSelection()
  expect(selection).toEqual({
    shop: [1, 2],
    department: [],
    user: [
      {
        name: '101@2',
        userId: 21,
        no: '101',
        positionNo: 'FIRST',
        positionName: '顾问',
        departmentNo: 'FACE',
        departmentName: '美容部',
      },
    ],
  })
  const again = await open({ defaultData: selection, shopCheckMore: true })
  expect(again.org.getSelection()).toEqual(selection)
})

test('keeps the chosen employees if the user confirms before the list has loaded', async () => {
  const user = [{ id: 12, name: '102@1', no: '102', positionNo: 'FIRST' as const }]
  const { org } = await open({ defaultData: { ...shop(1), user }, data: { ...lists, user: [] } })
  expect(org.getSelection().user).toEqual([{ ...user[0], userId: 12 }])
  org.chooseShops(2)
  expect(org.getSelection().user).toEqual([])
})

test('resets department and employees only if another shop is chosen', async () => {
  const { org, options, tap } = await open({ defaultData: shop(1), deptNeed: true })
  org.toggleDepartment('BODY')
  tap(12)
  org.chooseShops(1)
  expect(org.getSelection()).toMatchObject({ shop: ['1'], department: [{ no: 'BODY' }], user: [{ userId: 12 }] })
  org.chooseShops(2)
  expect(org.getSelection()).toEqual({ shop: ['2'], department: [{ no: 'FACE', name: '美容部' }], user: [] })
  options.defaultData = shop()
  await nextTick()
  expect(org.getSelection()).toEqual({ shop: [''], department: [], user: [] })
})

test('without a shop the user sees their own friends', async () => {
  const { org } = await open({ showMyFriend: true, defaultData: { shop: [{ id: '-999' }] } })
  expect([org.shopLabel.value, org.getSelection().shop]).toEqual(['我的好友', ['-999']])
  org.chooseShops(3)
  expect(org.shopLabel.value).toBe('浦东店')
  org.chooseShops('')
  expect(org.shopLabel.value).toBe('我的好友')
})
