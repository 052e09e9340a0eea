import { expect, test } from 'vitest'
import { readFlag, readId, readList, readPreview, readTimestamp, type Reader } from './readers'

const march9 = +new Date(2026, 2, 9)
const readBooking = readPreview<{ id: number; shopId?: number; name?: string }>({ id: readId, shopId: readId })

test.each<[string, Reader<unknown>, unknown, unknown]>([
  ['an id', readId, '15', 15],
  ['"none" as an id', readId, -1, undefined],
  ['a broken id', readId, '15a', undefined],
  ['a missing id', readId, '', undefined],
  ['a time', readTimestamp, String(march9), march9],
  ['a date', readTimestamp, '2026/03/09', march9],
  ['a broken time', readTimestamp, 'soon', undefined],
  ['a flag', readFlag, 'false', false],
  ['an empty flag', readFlag, undefined, undefined],
  ['ids with commas', readList(readId), '3,x,5', [3, 5]],
  ['ids as JSON', readList(readId), '[3,"5"]', [3, 5]],
  ['a record as JSON', readBooking, '{"id":"7","shopId":-1,"name":"顾清扬","tags":[1]}', { id: 7, name: '顾清扬' }],
  ['a record by its id', readBooking, '7', { id: 7 }],
  ['a record without an id', readBooking, { name: '顾清扬' }, undefined],
  ['a broken record', readBooking, '{"id":', undefined],
])('%s', (_, read, given, value) => expect(read(given)).toEqual(value))
