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
  let cursor = ''
  let isForNews = false
  let timer: ReturnType<typeof setTimeout> | undefined

  function showSync(now: typeof sync.value) {
    clearTimeout(timer)
    sync.value = now
    if (now) timer = setTimeout(() => (sync.value = ''), now === 'done' ? saysDone : waitsFor)
  }

  const list = useRows<WechatMoment>(async ({ pageNum }) => {
    // What is read because news have come mustn't wait for news again.
    if (!isForNews) showSync('running')
    isForNews = false
    const maxId = pageNum === 1 ? '' : cursor
    const reply = await getWechatMoments({ appId, userWxId: wechatId, maxId, isSyncWx: 'Y', pageNum: 1, pageSize }).catch(reason => {
      showSync('')
      throw reason
    })
    const { code, content } = reply
    isNewDevice.value = code === 'WECHAT_SNS_DAY_NOT_SEARCH'
    if (code !== 'SUCCESS' || content?.syncCode === 'WECHAT_SNS_SYNC_ING') showSync('')
    if (content?.wechatUserVo) friend.value = content.wechatUserVo
    cursor = content?.maxId ?? ''
    return { ...reply, content: content?.wechatSnsList, count: cursor ? undefined : 0 }
  }, { pageSize })
  const moments = computed(() => [...new Map(list.rows.value.map(each => [each.id, each])).values()])

  const stop = bus.on('socket-event', ({ title }) => {
    if (title !== '朋友圈已更新' || sync.value !== 'running') return
    showSync('done')
    // Whoever reads older ones isn't taken back to the start.
    if (moments.value.length > pageSize) return
    isForNews = true
    void list.refresh()
  })
  onBeforeUnmount(() => {
    stop()
    clearTimeout(timer)
  })

  return { ...list, moments, friend, isNewDevice, sync }
}
