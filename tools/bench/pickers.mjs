/*
 * Measures pickers with a lot of content, each on a page that shows just one piece of the
 * interface. Taps may take 150 ms, a typed letter 50 ms.
 */
import { visitPiece } from '../steps/visit.mjs'

/**
 * The entries of a returned list run in order: the tap opens the picker whose search the next
 * entry types in.
 */
export const measure = [
  visitPiece('date-picker', async ({ tap }) => [
    { name: 'A tap that opens the date picker', value: await tap('一天', '.day'), limit: 150 },
  ]),
  visitPiece('date-picker', async ({ tap }) => [
    { name: 'A tap that opens a range over two years', value: await tap('跨年', '.day'), limit: 150 },
  ]),
  visitPiece('picker', async ({ tap, type }) => [
    { name: 'A tap that opens a picker of 5,000 names', value: await tap('五千人', '.wheel'), limit: 150 },
    { name: 'A letter typed in the search of 5,000 names', value: await type('搜索', '.wheel li'), limit: 50 },
  ]),
  visitPiece('org-selector', async ({ tap, type }) => [
    { name: 'A tap that opens a choice of 2,000 staff', value: await tap('两千名员工', '.search-field'), limit: 150 },
    { name: 'A letter typed in the search of 2,000 staff', value: await type('搜索', '.employee-line .tick-chip-name'), limit: 50 },
  ]),
]
