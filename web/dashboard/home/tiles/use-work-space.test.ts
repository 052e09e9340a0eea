// @vitest-environment happy-dom
import { beforeEach, expect, test } from 'vitest'
import { createApp } from 'vue'
import type { SignedInUser } from '@/core/records/staff'
import { recordUse } from '../../tiles/own-lists'
import { provideTileServices } from '../../tiles/test-services'
import { useTiles } from '../../tiles/use-tiles'
import { useWorkSpace } from './use-work-space'

const user: SignedInUser = { id: 9, managerRole: 'FIRST', groupNo: 'G1' }
beforeEach(() => localStorage.clear())

test('on a full home page, a tile that the user often opens can replace another one', () => {
  provideTileServices()
  const setup = () => {
    const { offered, saveHomeTiles } = useTiles({ user })
    const full = [...offered.value.keys()].filter(key => key !== 'ranked').slice(0, 9)
    saveHomeTiles(full)
    for (let times = 0; times < 5; times++) recordUse(9, offered.value.get('ranked')!)

    const { shown, suggestion, addTile, replaceTile } = useWorkSpace({ user, shopId: 5 })
    expect([shown.value.length, suggestion.value?.key, addTile(suggestion.value!)]).toEqual([9, 'ranked', false])
    replaceTile(shown.value[3]!, suggestion.value!)
    expect(shown.value.map(({ key }) => key)).toEqual(full.map((key, place) => (place === 3 ? 'ranked' : key)))
    expect(suggestion.value).toBeUndefined()
  }
  createApp({ setup, render: () => null }).mount(document.createElement('div'))
  expect.assertions(3)
})
