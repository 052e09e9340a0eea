import { expect, test } from 'vitest'
import { loginContent, startCore } from '../test-core'
import type { AccountUser, LastLoginInfo, UserLevel } from '../wire'
import { settleRole } from './role'

const levels = (...positions: string[]) =>
  positions.map(positionNo => ({ positionNo, no: `L${positionNo}`, name: positionNo, departmentNo: 'D' })) as UserLevel[]

test.each([
  [{}, {}, 'MERCHANT'],
  [{ shopId: 5 }, {}, 'SHOP'],
  [{ shopId: 5, levels: levels('SECOND') }, { positionNo: 'FIRST' }, 'SECOND'],
  [{ shopId: 5, levels: levels('SECOND', 'FIRST') }, {}, 'FIRST'],
  [{ shopId: 5, levels: levels('SECOND', 'FIRST') }, { positionNo: 'SECOND', userId: 9 }, 'SECOND'],
  [{ shopId: 5, levels: levels('SECOND', 'FIRST') }, { positionNo: 'SECOND', userId: 8 }, 'FIRST'],
])('%o who chose %o works as %s', (user, last, role) => expect(settleRole(user, 9, last as LastLoginInfo)).toBe(role))

const credentials = { mobile: '13800000009', password: 'x', sn: '', clientId: 'app', deviceType: 'ios' } as const

test('a sign-in leaves the person, her merchant and her session on the phone at once', async () => {
  const content = loginContent({ merchantId: 13, authority: { GK101: true }, shopAssigned: [5] })
  const { session, metadata, db } = startCore(() => ({ body: { code: 'SUCCESS', content } }), { signedIn: false })
  await session.loginWithMobile(credentials)
  expect(metadata.getMuser()).toMatchObject({ id: 9, accountId: 900, name: '林晓', no: 'A9', managerRole: 'FIRST' })
  expect(JSON.stringify(metadata.getMuser())).not.toContain('refresh-2')
  expect(db.getItem('QYR_CRM_metadata')).toMatchObject({ merchantId: 13, user: { id: 9 }, shopAssigned: [5] })
  expect([session.token(), session.isSignedIn(), metadata.getConfig('GK101')]).toEqual(['new', true, true])
})

test.each([
  [{ code: 'SUCCESS', content: null }, 'FAIL'],
  [{ code: 'ACCOUNT_NEED_CHOOSE_MERCHANT', content: [] }, 'ACCOUNT_NEED_CHOOSE_MERCHANT'],
])('%o signs nobody in', async (body, code) => {
  const { session } = startCore(() => ({ body }), { signedIn: false })
  expect(await session.loginWithMobile(credentials)).toMatchObject({ code })
  expect(session.isSignedIn()).toBe(false)
})

const head = { userId: 9, userName: '林晓' }
const owner = { userId: 8, userName: '林晓', shopId: 5 }
const both = { userId: 9, userName: '林晓', shopId: 5, userLevels: levels('FIRST', 'SECOND') }
const elsewhere = { userId: 7, userName: '林晓', shopId: 6, userLevels: levels('FIRST') }

test.each<[string, LastLoginInfo, AccountUser[], object]>([
  ['the same position', { positionNo: 'SECOND', shopId: 5, userId: 9, mobile: '138' }, [both, elsewhere],
    { positionNo: 'SECOND', shopId: 5, levelNo: 'LSECOND', mobile: '138' }],
  ['the same user at head office', { positionNo: 'SECOND', shopId: 5, userId: 9, mobile: '138' }, [owner, head],
    { userId: 9, mobile: '138' }],
  ['the highest role', { positionNo: 'SECOND', shopId: 4, userId: 1 }, [both, owner], { userId: 8 }],
  ['the last adviser', { positionNo: 'SECOND', shopId: 4, userId: 1 }, [both, elsewhere], { userId: 7, positionNo: 'FIRST' }],
])('the remembered choice becomes %s', async (_, last, users, chosen) => {
  const content = [{ merchantId: 11, merchantName: '别处', users: [] }, { merchantId: 12, merchantName: '木兰', users }]
  const { session, db } = startCore(() => ({ body: { code: 'ACCOUNT_NEED_CHOOSE_MERCHANT', content } }))
  db.setItem('last_login_info', JSON.stringify(last))
  await session.loadAccountUsers({ accountId: 900, mobile: '138' })
  expect(JSON.parse(db.getItem<string>('last_login_info')!)).toMatchObject({ ...chosen, merchantName: '木兰' })
  expect(JSON.parse(db.getItem<string>('qyr_business_userPickerList')!).val).toHaveLength(
    users.reduce((sum, { userLevels }) => sum + (userLevels?.length ?? 1), 0))
})

test('an account without roles at the merchant forgets its position', async () => {
  const content = [{ merchantId: 12, merchantName: '木兰', users: [] }]
  const { session, db } = startCore(() => ({ body: { code: 'SUCCESS', content } }))
  db.setItem('qyr_business_userPickerList', '{}')
  db.setItem('last_login_info', JSON.stringify({ mobile: '138', positionNo: 'FIRST', levelNo: 'L1' }))
  await session.loadAccountUsers({ accountId: 900, mobile: '138' })
  expect([db.getItem('last_login_info'), db.getItem('qyr_business_userPickerList')]).toEqual(['{"mobile":"138"}', null])
})
