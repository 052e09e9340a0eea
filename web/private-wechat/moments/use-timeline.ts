import { computed, onBeforeUnmount, ref, shallowRef } from 'vue'
import { getWechatMoments } from '@/core/calls/wechat'
import type { MomentTimeline, WechatMoment } from '@/core/records/wechat'
import { useRows } from '@/kit/cures/use-rows'
import { bus } from '@/runtime/bus'

const pageSize = 10
/** So long it says that all has come, and so long it waits for that at most. */
const saysDone = 3000
const waitsFor = 15_000

/**
 * A friend's moments, newest first. Each look makes the server ask WeChat for later ones, and it says when it has them:
 * `sync` tells how that goes.
 */
export function useTimeline({ appId = '', wechatId = '' }: { appId?: string; wechatId?: string }) {
  const friend = shallowRef<MomentTimeline['wechatUserVo']>()
  const isNewDevice = ref(false)
  const sync = ref<'' | 'running' | 'done'>('')
  /** Where each page ends; a late answer must not move the end of another. */
  const ends: string[] = []
  let isForNews = false
  /** Whether WeChat may still have some that aren't here. */
  let mayCome = true
  let timer: ReturnType<typeof setTimeout> | undefined

  function showSync(now: typeof sync.value) {
    clearTimeout(timer)
    sync.value = now
    if (now) timer = setTimeout(() => (sync.value = ''), now === 'done' ? saysDone : waitsFor)
  }

  const list = useRows<WechatMoment>(async ({ pageNum }) => {
    if (!isForNews) {
      showSync('running')
      mayCome = true
    }
    isForNews = false
    const maxId = ends[pageNum - 1] ?? ''
    const reply = await getWechatMoments({ appId, userWxId: wechatId, maxId, isSyncWx: 'Y', pageNum: 1, pageSize }).catch(reason => {
      showSync('')
      throw reason
    })
    const { code, content } = reply
    isNewDevice.value = code === 'WECHAT_SNS_DAY_NOT_SEARCH'
    if (code !== 'SUCCESS' || content?.syncCode === 'WECHAT_SNS_SYNC_ING') showSync('')
    if (content?.wechatUserVo) friend.value = content.wechatUserVo
    ends[pageNum] = content?.maxId ?? ''
    return { ...reply, content: content?.wechatSnsList, count: ends[pageNum] ? undefined : 0 }
  }, { pageSize })
  const moments = computed(() => [...new Map(list.rows.value.map(each => [each.id, each])).values()])

  /** Each look makes the server ask anew and tell of it: only what has brought something is worth another. */
  async function lookForNews() {
    const { length } = moments.value
    isForNews = true
    mayCome = false
    await list.refresh()
    mayCome ||= moments.value.length !== length
  }

  const stop = bus.on('socket-event', ({ title }) => {
    if (title !== '朋友圈已更新') return
    if (sync.value) showSync('done')
    // Whoever reads older ones isn't taken back to the start.
    if (mayCome && moments.value.length <= pageSize) void lookForNews()
  })
  onBeforeUnmount(() => {
    stop()
    clearTimeout(timer)
  })

  return { ...list, moments, friend, isNewDevice, sync }
}
