import { expect, test, vi } from 'vitest'
import { provideStandIns } from '@/core/test-services'
import { convertMetadata } from './metadata-maps'
import type { Scheme } from './read-scheme'
import { useActionSheetSelect } from './use-action-sheet-select'
import { useFilterTree } from './use-filter-tree'
import { useMemberSearchPopup } from './use-member-search-popup'
import { useMetadataMaps } from './use-metadata-maps'
import { useStorePicker } from './use-store-picker'

const maps = convertMetadata({
  shop: [{ id: 3, name: '徐汇店' }],
  user: [
    { no: 'H1', status: 'NORMAL' },
    { no: '101', shopId: 3, status: 'NORMAL' },
    { no: '102', shopId: 3, status: 'DISABLED' },
  ],
  position: [{ no: 'FIRST', name: '顾问' }, { no: 'FIRST', shopId: 3, name: '美丽顾问' }],
  department: [{ no: 'A', shopId: 3 }, { no: 'B', shopId: 3 }, { no: 'C', shopId: 3 }, { no: 'D', shopId: 4 }],
  service: [{ id: 8, no: 'S8' }],
  tag: [{ code: 'QUIET', typeCode: 'HABIT', name: '喜欢安静' }],
  goods: [],
})

test('records are found by what they are known by', () => {
  expect([
    maps.shop_MAP?.[3]?.name, maps.user_MAP?.['-1_H1']?.no, maps.user_MAP?.['3_102']?.no,
    maps.position_MAP?.['-1-FIRST']?.name,
    maps.service_MAP_NO?.S8?.id, maps.tag_MAP_TYPECODE?.HABIT?.length, maps.goods_MAP, maps.user_MAP_3,
  ]).toEqual(['徐汇店', 'H1', '102', '顾问', 8, 1, {}, [{ no: '101', shopId: 3, status: 'NORMAL' }]])
})

test('what any of the departments may use is offered, whichever is answered first', async () => {
  const waiting: Record<string, (scheme: Scheme) => void> = {}
  const get = vi.fn((_models, { departments }: { departments?: Record<string, string[]> }) =>
    new Promise(resolve => (waiting[departments ? Object.values(departments)[0]!.join() : 'shops'] = resolve)))
  provideStandIns({ metadata: { get: get as never } })
  const { metadata, scheme, changeScheme } = useMetadataMaps()
  metadata.value = maps
  const received: Scheme[] = []
  changeScheme({ shop: [3] }, scheme => received.push(scheme))
  expect((scheme.value.positionName as { FIRST: object }).FIRST).toMatchObject({ name: '美丽顾问' })
  waiting.C!({ defaultScheme: { tagType: [{ code: 'z' }] }, originScheme: {} })
  waiting.B!({ source: null, tagType: [{ code: 'y' }, { code: 'x', of: 'B' }] })
  expect(received).toEqual([])
  waiting.A!({ source: [{ code: 's' }], tagType: [{ code: 'x', of: 'A' }] })
  await new Promise(resolve => setTimeout(resolve))
  expect(received).toEqual([{ source: [{ code: 's' }], tagType: [{ code: 'z' }, { code: 'y' }, { code: 'x', of: 'B' }] }])

  // The response for the previous shop arrives too late.
  changeScheme({ shop: [4] }, scheme => received.push(scheme))
  const late = waiting.shops!
  changeScheme({ shop: [5] }, scheme => received.push(scheme))
  late({ service: [] })
  await new Promise(resolve => setTimeout(resolve))
  expect(received).toHaveLength(1)
})

test('the small choices of a customer page', async () => {
  provideStandIns({ metadata: { getShopAssigned: () => [] } })
  const changed = vi.fn()

  const search = useMemberSearchPopup<{ id?: number }>(changed)
  search.popSearchHandler(true)
  search.getMember({})
  expect(search.popSearch.value).toBe(true)
  search.hideSearchHandler('')
  expect([search.popSearch.value, changed.mock.calls.length]).toEqual([false, 0])

  const store = useStorePicker(changed)
  store.initStoreData(maps)
  store.popStore(maps, { managerRole: 'SHOP', shopId: 4 })
  expect(store.storeData.data.shop).toEqual([])
  const nothing = { department: [], user: [] }
  store.sendValue({ shop: ['-999'], ...nothing })
  expect(store.currentShop.value.name).toBe('我的好友')
  store.sendValue({ shop: ['3'], ...nothing })
  expect([store.currentShop.value.name, changed.mock.calls.length]).toEqual(['徐汇店', 2])

  const sheet = useActionSheetSelect(changed)
  sheet.setSheet(['全部', '已绑定'], { ALL: '全部', Y: '已绑定' })
  sheet.selectState(-1)
  expect([sheet.sheetRes.value, changed.mock.calls.length]).toEqual(['全部', 2])
  sheet.selectState(1)
  expect([sheet.sheetValue.value, changed.mock.calls.length]).toEqual(['Y', 3])

  const filter = useFilterTree(changed)
  filter.getTagCate([[], ['QUIET']])
  const habit = { code: 'HABIT', name: '到店习惯' }
  filter.popTagCate(maps, { classifyType: [{ code: 'none' }], tagType: [habit, habit, { code: 'CARE' }] })
  const children = [{ title: '喜欢安静', key: 'QUIET', selected: true }]
  expect(filter.dataMap.value).toEqual([[], [{ title: '到店习惯', key: 'HABIT', selected: false, children }]])
})
