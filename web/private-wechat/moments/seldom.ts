import { message } from '@/core/services'

const pause = 2000

/** Limits how often a function is called, since WeChat blocks accounts with too many requests. */
export function seldom(ask: () => unknown) {
  let last = 0
  return () => {
    if (Date.now() - last < pause) return message.showToast({ title: '请求过于频繁，请稍后重试' })
    last = Date.now()
    return ask()
  }
}
