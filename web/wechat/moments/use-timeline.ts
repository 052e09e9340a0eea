import { computed, onBeforeUnmount, ref, shallowRef } from 'vue'
import { getWechatMoments } from '../calls/wechat'
import type { MomentTimeline, WechatMoment } from '@/core/records/wechat'
import { useRows } from '@/kit/requests/use-rows'
import { bus } from '@/runtime/bus'

const pageSize = 10
/** Milliseconds for which "加载完成" is shown. */
const doneTime = 3000
/** Milliseconds for which the app waits for new moments from WeChat. */
const maxWait = 15_000

/** Loads a contact's moments. The server then loads new ones from WeChat, and sends an event when it has finished. */
export function useTimeline({ appId = '', wechatId = '' }: { appId?: string; wechatId?: string }) {
  const friend = shallowRef<MomentTimeline['wechatUserVo']>()
  const isNewDevice = ref(false)
  const sync = ref<'' | 'running' | 'done'>('')
  /** Id of the last moment of each page, from which the next page continues. */
  const lastIds: string[] = []
  /** Whether the next request was caused by an event about new moments, not by the user. */
  let isForNews = false
  /** Whether WeChat may have moments that the app hasn't loaded yet. */
  let mayHaveMore = true
  let timer: ReturnType<typeof setTimeout> | undefined

  function showSync(state: typeof sync.value) {
    clearTimeout(timer)
    sync.value = state
    if (state) timer = setTimeout(() => (sync.value = ''), state === 'done' ? doneTime : maxWait)
  }

  const list = useRows<WechatMoment>(
    async ({ pageNum }) => {
      if (!isForNews) {
        showSync('running')
        mayHaveMore = true
      }
      isForNews = false
      const maxId = lastIds[pageNum - 1] ?? ''
      const reply = await getWechatMoments({ appId, userWxId: wechatId, maxId, isSyncWx: 'Y', pageNum: 1, pageSize }).catch(reason => {
        showSync('')
        throw reason
      })
      const { code, content } = reply
      isNewDevice.value = code === 'WECHAT_SNS_DAY_NOT_SEARCH'
      if (code !== 'SUCCESS' || content?.syncCode === 'WECHAT_SNS_SYNC_ING') showSync('')
      if (content?.wechatUserVo) friend.value = content.wechatUserVo
      lastIds[pageNum] = content?.maxId ?? ''
      return { ...reply, content: content?.wechatSnsList, count: lastIds[pageNum] ? undefined : 0 }
    },
    { pageSize },
  )
  const moments = computed(() => [...new Map(list.rows.value.map(each => [each.id, each])).values()])

  /**
   * Loads new moments after an event about them. This makes the server send another such event, which is ignored if there were no new
   * moments.
   */
  async function loadNews() {
    const { length } = moments.value
    isForNews = true
    mayHaveMore = false
    await list.refresh()
    mayHaveMore ||= moments.value.length !== length
  }

  const stop = bus.on('socket-event', ({ title }) => {
    if (title !== '朋友圈已更新') return
    if (sync.value) showSync('done')
    // Loads new moments only if the user hasn't loaded older pages, because reloading would scroll back to the start.
    if (mayHaveMore && moments.value.length <= pageSize) void loadNews()
  })
  onBeforeUnmount(() => {
    stop()
    clearTimeout(timer)
  })

  return { ...list, moments, friend, isNewDevice, sync }
}
