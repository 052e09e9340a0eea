import { computed, ref, shallowRef } from 'vue'
import { getReviews } from '@/core/calls/events'
import { periodOf } from '@/core/format/dates'
import { useModel } from '@/core/metadata/use-model'
import type { ReviewTotals } from '@/core/records/review'
import { metadata } from '@/core/services'
import { useRows } from '@/kit/cures/use-rows'
import { useDateRange } from '@/kit/date-picker/use-date-range'
import type { ShopBarSelection } from '@/salon/shop-bar/start-selection'
import { grades } from './review'

/** The reviews of a shop and what they say together, all of them or those of a grade or of some scores. */
export function useReviews() {
  const config = useModel('serviceAssessments')
  const figures = shallowRef<ReviewTotals>()
  const shopId = ref('')
  /** 0 for all grades, else their place from 1. */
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
  const list = useRows(async page => {
    const asked = query.value
    const reply = await getReviews({ ...asked, ...page })
    if (asked === query.value && reply.code === 'SUCCESS') figures.value = reply.content?.commentDetail ?? {}
    return { ...reply, content: reply.content?.items, count: reply.count ?? 0 }
  }, { waits: true })

  const range = useDateRange(list.reload, { maxDays: 365 })
  const now = metadata.getTs()
  range.choose(periodOf('month', now).start, now)

  async function choose({ shop }: ShopBarSelection) {
    if (!shop.length) return
    // Without an answer, the configuration that the phone remembers counts.
    await metadata.get(['serviceAssessments']).catch(() => undefined)
    shopId.value = shop.map(({ id }) => id).join()
    void list.reload()
  }
  function chooseGrade(place: number) {
    if (place < 0) return
    grade.value = place
    void list.reload()
  }
  function chooseScores([from = 0, to = 0]: readonly number[]) {
    scores.value = [from + 1, Math.max(from, to) + 1]
    void list.reload()
  }

  return {
    ...list, config, figures, range, choose, chooseGrade, chooseScores,
    isScored: computed(() => config.value?.evaluationMode === 'SCORE'),
    names: computed(() => config.value?.ext?.[0]?.txtMap ?? []),
    grade, scores,
  }
}
