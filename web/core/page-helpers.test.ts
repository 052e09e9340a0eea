import { expect, test, vi } from 'vitest'
import { useMetadataLoader, usePageHelpers } from './page-helpers'
import { provideServices } from './services'

const showToast = vi.fn()
const page = (services: object) => provideServices(services as never)

test('replies and failures are told to the person', () => {
  page({ message: { showToast, hideLoading: () => {} }, theme: { name: 'Quorvia' } })
  const { handleReply, catchError, tip } = usePageHelpers()
  const onSuccess = vi.fn()
  handleReply({ code: 'SUCCESS', content: 7 }, '保存', onSuccess)
  handleReply({ code: 'SUCCESS', content: 8 }, '保存', onSuccess, true)
  handleReply({ code: 'FAIL', message: '名称重复', content: 9 }, '保存', onSuccess)
  catchError()
  tip('warn', '请选择')
  expect(onSuccess.mock.calls).toEqual([[7], [8]])
  expect(showToast.mock.calls.map(([{ title, icon }]) => [title, icon])).toEqual([
    ['保存成功', 'success'],
    ['名称重复', 'error'],
    ['当前操作请求失败，请联系Quorvia工作人员后再试', 'none'],
    ['请选择', 'none'],
  ])
})

test.each([
  [{ managerRole: 'SHOP', shopId: 6 }, 6],
  [{ managerRole: 'MERCHANT' }, 5],
  [{ managerRole: 'MERCHANT', shopAssigned: [6] }, -1],
])('%o works on shop %i', async (user, shopId) => {
  page({ metadata: { getUser: async () => user, get: async () => ({ shop: [{ id: 5 }, { id: 6 }] }) } })
  const { getUserInfo, getMetaData, setShopId, currentShopId } = useMetadataLoader()
  await Promise.all([getUserInfo(), getMetaData(['shop'])])
  await setShopId()
  expect(currentShopId.value).toBe(shopId)
})
