import { expect, test } from 'vitest'
import { formatContent } from './messages'

test.each([
  ['{"content":"林若曦预约了明天到店"}', '林若曦预约了明天到店'],
  ['今天 18:00 例会', '今天 18:00 例会'],
  ['{"title":"没有内容"}', ''],
  ['42', ''],
  [undefined, ''],
])('%s reads %s', (content, text) => expect(formatContent(content)).toBe(text))
