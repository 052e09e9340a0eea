import { message } from '@/core/services'

const pause = 2000

/** Returns a function that calls `run` at most every two seconds, because WeChat blocks accounts after many requests. */
export function limitRate(run: () => unknown) {
  let last = -Infinity
  return () => {
    if (performance.now() - last < pause) return message.error('请求过于频繁，请稍后重试')
    last = performance.now()
    return run()
  }
}
