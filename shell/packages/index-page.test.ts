import { expect, it } from 'vitest'
import { appendStrToHtml, removeCrossorigin, createShellScripts } from './index-page'

it.each([
  ['<BODY class="a"\n id="b"><p>', '<BODY class="a"\n id="b">+<p>'],
  ['<body><body>', '<body>+<body>'],
  ['<tbody><p>', undefined],
])('inserts after the opening body tag: %s', (page, expected) => {
  expect(appendStrToHtml(page, '+')).toBe(expected)
})

it.each([
  ['<script type="module" crossorigin src="a.js">', '<script type="module"  src="a.js">'],
  ['<SCRIPT CrossOrigin>crossorigin</SCRIPT>', '<SCRIPT >crossorigin</SCRIPT>'],
  ['<script crossorigin a crossorigin>', '<script crossorigin a >'],
  ['<link crossorigin>', '<link crossorigin>'],
])('removes crossorigin from script tags: %s', (page, expected) => {
  expect(removeCrossorigin(page)).toBe(expected)
})

it('escapes script tags in the theme', () => {
  expect(createShellScripts({ name: '</script><b>' })).toContain('{"name":"\\u003c/script>\\u003cb>"}</script>')
})
