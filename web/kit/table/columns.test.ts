import { expect, test } from 'vitest'
import { getVisiblePositions, layOutColumns, type CellPosition, type TableColumn } from './columns'

const brief = (places: CellPosition[]) => places.map(({ column, style }) => `${column.key ?? column.title} ${style}`)
const column = (key: string, width: number, more: TableColumn = {}): TableColumn => ({ key, width, ...more })

test('fixed columns stay beside each other', () => {
  const columns = [
    { type: 'selection', key: 'tick', width: 40 },
    column('name', 90, { fixed: 'left' }),
    column('shop', 60, { fixed: 'left' }),
    column('a', 50),
    column('b', 50),
  ]
  const { cells, edges } = layOutColumns(columns)
  expect(brief(cells)).toEqual([
    'tick width:40px;left:0px;',
    'name width:90px;left:40px;',
    'shop width:60px;left:130px;',
    'a width:50px;',
    'b width:50px;',
  ])
  expect(brief(getVisiblePositions(cells, { first: 4, end: 5 }, edges)).at(-1)).toBe('b width:50px;margin-left:50px;')
})

test('a header cell can span several columns', () => {
  const { heads, cells } = layOutColumns([column('a', 50, { colSpan: 2 }), column('b', 70, { colSpan: 0 }), column('c', 60)])
  expect(brief(heads)).toEqual(['a width:120px;', 'c width:60px;'])
  expect(cells).toHaveLength(3)
})

test('children replace their parent and are fixed like it', () => {
  const columns = [{ title: 'cash', fixed: 'left', children: [column('a', 50), column('b', 60)] }, column('c', 70)]
  const { heads, cells } = layOutColumns(columns, { hasChildHead: true })
  expect(brief(heads)).toEqual(['cash width:110px;left:0px;', 'c width:70px;'])
  expect(brief(cells)).toEqual(['a width:50px;left:0px;', 'b width:60px;left:50px;', 'c width:70px;'])
})
