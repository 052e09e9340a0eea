import { computed, ref, shallowRef } from 'vue'
import { getReviews } from '@/core/calls/events'
import { periodOf } from '@/core/format/dates'
import { useModel } from '@/core/metadata/use-model'
import type { ReviewTotals } from '@/core/records/review'
import { metadata } from '@/core/services'
import { useRows } from '@/kit/requests/use-rows'
import { useDateRange } from '@/kit/date-picker/use-date-range'
import type { ShopBarSelection } from '@/salon/shop-bar/start-selection'
import { grades } from './review'

/** Loads the reviews of shops with their total figures. Can be limited to a grade or to a range of scores. */
export function useReviews() {
  const config = useModel('serviceAssessments')
  const figures = shallowRef<ReviewTotals>()
  const shopId = ref('')
  /** Index of the grade in the filter: 1 to 3, or 0 for all grades. */
  const grade = ref(0)
  const scores = ref<[from: number, to: number]>()

  const query = computed(() => ({
    configType: config.value?.evaluationMode ?? ('' as const),
    shopId: shopId.value,
    startTime: range.startTime.value,
    endTime: range.endTime.value,
    ...(grade.value && { commentType: grades[grade.value - 1] }),
    ...(scores.value && { startScore: scores.value[0] * 100, endScore: scores.value[1] * 100 }),
    optType: 'APP' as const,
  }))
  const list = useRows(
    async page => {
      // The figures depend on the configuration. If it can't be updated, the stored one is used.
      await metadata.get(['serviceAssessments']).catch(reason => {
        if (!config.value) throw reason
      })
      const sent = query.value
      const reply = await getReviews({ ...sent, ...page })
      if (sent === query.value && reply.code === 'SUCCESS') figures.value = reply.content?.commentDetail ?? {}
      return { ...reply, content: reply.content?.items, count: reply.count ?? 0 }
    },
    { waits: true, of: ['review', 'customer'], shops: () => shopId.value },
  )

  const range = useDateRange(list.load, { maxDays: 365, defaultRange: now => [periodOf('month', now).start, now] })

  function chooseShops({ shop }: ShopBarSelection) {
    if (!shop.length) return
    shopId.value = shop.map(({ id }) => id).join()
    void list.load()
  }
  /** `place` is -1 if the user has closed the menu. */
  function chooseGrade(place: number) {
    if (place < 0) return
    grade.value = place
    void list.load()
  }
  /** `from` and `to` are the indexes in the picker's wheels; index 0 stands for the score 1. */
  function chooseScores([from = 0, to = 0]: readonly number[]) {
    scores.value = [from + 1, Math.max(from, to) + 1]
    void list.load()
  }

  return {
    ...list,
    config,
    figures,
    range,
    chooseShops,
    chooseGrade,
    chooseScores,
    isScored: computed(() => config.value?.evaluationMode === 'SCORE'),
    names: computed(() => config.value?.ext?.[0]?.txtMap ?? []),
    grade,
    scores,
  }
}
