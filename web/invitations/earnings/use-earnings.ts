import { computed, ref } from 'vue'
import { getEarningHistory, getEarnings } from '../calls/promotion'
import { loadOwnRecord } from '@/core/calls/staff'
import { contentOf } from '@/core/request/content-of'
import { metadata, router } from '@/core/services'
import { showFailure } from '@/kit/requests/show-failure'
import { useLatest } from '@/kit/requests/use-latest'
import { whileLoading } from '@/kit/requests/while-loading'
import { openWechatLinking } from '../withdrawal/link-wechat'

export function useEarnings() {
  const userId = metadata.getMuser().id ?? 0
  const {
    answer: earnings,
    failure: earningsFailure,
    load: loadEarnings,
  } = useLatest(() => getEarnings({ userId }).then(contentOf), { of: 'profit' })
  const {
    answer: history,
    failure: historyFailure,
    loading,
    load: loadHistory,
  } = useLatest(() => getEarningHistory({ userId }).then(contentOf), { of: 'profit' })

  function reload() {
    void loadEarnings()
    return loadHistory()
  }
  void reload()

  const isOpening = ref(false)
  async function openWithdrawal() {
    if (isOpening.value) return
    isOpening.value = true
    try {
      const user = await showFailure(whileLoading(loadOwnRecord()))
      if (user?.openId) await router.push({ name: 'withdraw', params: { item: earnings.value } })
      else if (user) await openWechatLinking(user)
    } finally {
      isOpening.value = false
    }
  }

  const state = computed(() => (loading.value && history.value ? 'refreshing' : 'end'))
  const balanceFailure = computed(() => (earnings.value ? '' : earningsFailure.value))
  return { earnings, balanceFailure, history, historyFailure, state, reload, openWithdrawal }
}
