import { computed, onBeforeUnmount, ref, shallowRef } from 'vue'
import { getWechatMoments } from '@/core/calls/wechat'
import type { MomentTimeline, WechatMoment } from '@/core/records/wechat'
import { useRows } from '@/kit/requests/use-rows'
import { bus } from '@/runtime/bus'

const pageSize = 10
/** How long "加载完成" is shown, and how long the app waits for WeChat, in milliseconds. */
const saysDone = 3000
const waitsFor = 15_000

/**
 * The moments of a contact, newest first. Each request makes the server load new ones from WeChat, which it reports with an event.
 * `sync` is the state of that.
 */
export function useTimeline({ appId = '', wechatId = '' }: { appId?: string; wechatId?: string }) {
  const friend = shallowRef<MomentTimeline['wechatUserVo']>()
  const isNewDevice = ref(false)
  const sync = ref<'' | 'running' | 'done'>('')
  /** The last id of each page. */
  const ends: string[] = []
  let isForNews = false
  /** Whether WeChat may have moments that aren't loaded yet. */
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

  /** Loads new moments. The server answers each request with another event, which is ignored if no new ones were found. */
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
    // Doesn't scroll back to the start if the user is reading older ones.
    if (mayCome && moments.value.length <= pageSize) void lookForNews()
  })
  onBeforeUnmount(() => {
    stop()
    clearTimeout(timer)
  })

  return { ...list, moments, friend, isNewDevice, sync }
}
