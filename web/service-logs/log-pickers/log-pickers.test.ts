import { expect, test } from 'vitest'
import { findTemplateShortcuts, type TemplateChoice } from './template-shortcuts'

const templates: TemplateChoice[] = ['FACE', 'BODY', 'EYES'].map(code => ({ code, title: code }))

test.each<[string, Parameters<typeof findTemplateShortcuts>[1], string]>([
  ['nothing is known', {}, 'FACE'],
  ['the last template is gone', { last: 'GONE', counts: { GONE: 9 } }, 'FACE'],
  ['one is used most', { last: 'EYES', counts: { FACE: 3, GONE: 9, BODY: 5 } }, 'EYES上次添加 BODY经常添加'],
  ['two are used as often', { counts: { EYES: 2, FACE: 2 } }, 'FACE EYES经常添加'],
  ['the last is also the most used', { last: 'BODY', counts: { BODY: 1 } }, 'BODY上次添加 BODY经常添加'],
])('shortcuts when %s', (_, usage, shown) => {
  expect(
    findTemplateShortcuts(templates, usage)
      .map(({ template, tip = '' }) => template.code + tip)
      .join(' '),
  ).toBe(shown)
})
