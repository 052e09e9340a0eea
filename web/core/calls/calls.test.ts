import { beforeEach, describe, expect, it, vi } from 'vitest'
import type { ProfileAnswer } from '../records/profile'
import { provideStandIns } from '../test-services'
import { getTodoList } from './todos'
import { getCustomerDetail, saveCustomerProfile, saveSharedProfile, searchCustomers } from './customers'
import { saveSetTargets } from './kpi'
import { getSharedForm } from './mall'
import { getBookingPanel } from './bookings'
import { getServiceLogs } from './service-logs'
import { getStaffUser } from './staff'

const request = vi.fn()

beforeEach(() => {
  request.mockReset().mockResolvedValue({ code: 'SUCCESS', content: null })
  provideStandIns({ request, metadata: { getUser: async () => ({ managerRole: 'SHOP' }) as never } })
})

describe('what travels', () => {
  const answer: ProfileAnswer = { profileSetId: 1, profileItemId: 2, type: 'TEXT', content: ['a'], isScan: 'N' }
  const target = { year: 2027, month: 1, userId: 5, positionNo: 'SECOND' as const, kpiType: 'CASH' as const, kpi: '9000' }

  it.each<[string, () => Promise<unknown>, object]>([
    [
      'a search by texts',
      () => searchCustomers({ shopIds: '3,5', customerIds: 12, tags: 'a,b', departments: ['x'] } as never),
      {
        url: '/customer/{merchantId}/customer/search_new?sceneForm=crm_unknown',
        data: { shopIds: [3, 5], customerIds: [12], tags: ['a', 'b'], departments: ['x'], optType: 'APP_QUERY' },
      },
    ],
    [
      'a search that says where it comes from',
      () => searchCustomers({ sceneForm: 'list', optType: 'X' }),
      {
        url: '/customer/{merchantId}/customer/search_new?sceneForm=crm_list',
        data: { optType: 'X' },
      },
    ],
    ['unfinished to-dos', () => getTodoList({ shopId: 1 }), { params: { shopId: 1, actionStatus: 'UNFINISHED' } }],
    ['to-dos of any status', () => getTodoList({ notNeedStatus: true, actionStatus: 'X' }), { params: {} }],
    [
      'logs of a month',
      () => getServiceLogs({ startTime: '2026/02/01', endTime: '2026-02-28' }),
      {
        url: '/customer/{merchantId}/log',
        params: { startTime: +new Date(2026, 1, 1), endTime: +new Date(2026, 2, 1) - 1 },
      },
    ],
    [
      'one log',
      () => getServiceLogs({ logId: 4, startTime: 5 }),
      {
        url: '/customer/{merchantId}/customer_service_log?id=4',
      },
    ],
    [
      'a profile saved by staff',
      () => saveCustomerProfile([answer], 3),
      {
        url: '/customer/{merchantId}/profile/3',
        data: [answer],
      },
    ],
    [
      'a profile the customer fills in',
      () => saveSharedProfile({ merchantId: 8, customerId: 3, profileSetId: 1, itemList: [answer] }),
      {
        url: '/customer/8/mp_profile/3',
        data: { merchantId: 8, customerId: 3, profileSetId: 1, itemList: [answer] },
        not_token: true,
        userMerchantId: expect.anything(),
      },
    ],
    ['the panel of a shop', () => getBookingPanel({ shopId: 12, other: 1 } as never), { params: { shopId: 12 } }],
    [
      'targets with the role of who sets them',
      () => saveSetTargets([target]),
      {
        url: '/user/{merchantId}/user_kpi_config?dataRole=SHOP',
        data: [target],
      },
    ],
    [
      'a mini-program code',
      () => getSharedForm({ code: 'c/1', merchantId: 8, requestId: 'a' }),
      { url: '/mall/8/mp_qr_code/c%2F1', params: { requestId: 'a' }, mutex: true },
    ],
  ])('%s', async (_, call, expected) => {
    await call()
    expect(request).toHaveBeenCalledExactlyOnceWith(expect.objectContaining(expected))
  })
})

it('reads a customer with the requested id, even if the response has none', async () => {
  request.mockResolvedValue({ code: 'SUCCESS', content: { name: '顾清扬' } })
  expect((await getCustomerDetail({ id: 7 })).content).toMatchObject({ id: 7, name: '顾清扬' })
})

it('reads a staff record, or false when the server has none', async () => {
  await expect(getStaffUser({ merchantId: 1 })).rejects.toEqual({ content: 'getUser接口, 没有员工id' })
  expect(request).not.toHaveBeenCalled()
  request.mockResolvedValue({ code: 'FAIL' })
  expect(await getStaffUser({ merchantId: 1, id: 2 })).toBe(false)
  expect(request.mock.calls[0]![0]).toMatchObject({ url: '/user/1/user/2', not_managerRole: true })
})
