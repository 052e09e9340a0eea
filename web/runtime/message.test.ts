import { expect, test } from 'vitest'
import { visibleLoading } from './dialogs'
import { continueFor } from './late-responses'
import { createMessage } from './message'
import { stack, type Page } from './stack'

test('a late response neither shows nor hides the loading indicator on the visible page', () => {
  const left = { id: 1 } as Page
  const visible = { id: 2 } as Page
  stack.push(left, visible)
  const message = createMessage()
  void continueFor(left)
  message.showLoading()
  expect(visibleLoading()).toBeUndefined()
  message.hideLoading()

  void continueFor(visible)
  message.showLoading()
  void continueFor(left)
  message.hideLoading()
  expect(visibleLoading()).toBeDefined()
})
