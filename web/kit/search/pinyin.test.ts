import { beforeAll, expect, test } from 'vitest'
import { loadPinyin, toPinyinSlug } from './pinyin'

beforeAll(loadPinyin)

test.each([
  ['', ''],
  ['顾客', 'GuKe'],
  ['门店 A-1', 'MenDian-A-1'],
  ['  a', '-a'],
  ['沈雯，许诺', 'ShenWenXuNuo'],
  ['单玥喆', 'ShanYueZhe'],
  ['重庆减重馆', 'ChongQingJianZhongGuan'],
  ['吕女士😀', 'LvNvShi'],
  ['一龠', 'YiYue'],
  ['龦、é〇', ''],
])('converts "%s" to "%s"', (text, slug) => {
  expect(toPinyinSlug(text)).toBe(slug)
})
