import { computed, reactive, ref, watch } from 'vue'
import { confirm } from '@/runtime/confirm'
import { decideApprovals, getApprovals } from '../calls/approvals'
import type { Approval, ApprovalList } from '../records/approval'
import { message } from '@/core/services'
import type { Id } from '@/core/wire'
import { useRows } from '@/kit/requests/use-rows'
import { useSave } from '@/kit/requests/use-save'
import { whileSaving } from '@/kit/requests/while-loading'
import { onReturn } from '@/runtime/page'
import { describeApplication, loadNames } from '../kinds/kind'
import { approvalKinds, findKind } from '../kinds/kinds'
import { showDecision } from '../show-decision'
import type { Decision } from '../states'

export const listStates = { AUDIT_PENDING: '待处理', AUDIT_FINISHED: '已完成', AUDIT_SUBMIT: '已发起' }

/** Milliseconds after a change of the list in which decisions are ignored, because a tap could hit another row than the user meant. */
const settlingTime = 1000

export const kindOptions = [{ key: 'ALL', text: '全部' }, ...approvalKinds.map(({ name, codes }) => ({ key: codes.join(), text: name }))]

export const countByKind = (quantities: ApprovalList['quantityList']) =>
  Object.fromEntries(
    kindOptions.map(({ key }) => {
      const own = quantities.filter(({ code }) => key === 'ALL' || key.split(',').includes(code))
      return [key, own.reduce((sum, { count }) => sum + count, 0)]
    }),
  )

/** Loads the approvals that match `filter`. `decide` approves or refuses one of them, `decideTicked` all that are ticked. */
export function useApprovalList() {
  const filter = reactive({ kind: 'ALL', state: 'AUDIT_PENDING' as keyof typeof listStates })
  const waiting = ref<Record<string, number>>({})
  const isWaiting = computed(() => filter.state === 'AUDIT_PENDING')

  function toQuery(page: { pageNum: number; pageSize: number }) {
    const codes = filter.kind === 'ALL' ? '' : filter.kind
    if (filter.state === 'AUDIT_SUBMIT') return { codes, optType: 'submit', isQueryAll: 'N', ...page } as const
    if (filter.state === 'AUDIT_FINISHED') return { codes, optType: 'app', status: filter.state, isQueryAll: 'N', ...page } as const
    return { codes, optType: 'app', status: filter.state, isQueryAll: 'Y' } as const
  }
  const { rows, state, failure, refresh, loadMore, load, refreshRendered } = useRows(
    async page => {
      const [reply] = await Promise.all([getApprovals(toQuery(page)), loadNames()])
      if (reply.content) waiting.value = countByKind(reply.content.quantityList)
      const list = reply.content?.list
      // Waiting approvals are loaded all at once. The server's count is ignored, because a greater number would request another page.
      return { ...reply, content: list, count: isWaiting.value ? list?.length : reply.count }
    },
    { of: 'approval' },
  )

  /** Ids of the approvals that are ticked for a batch decision; `undefined` outside batch mode. */
  const ticked = ref<Id[]>()
  const stopBatch = () => (ticked.value = undefined)
  watch(filter, () => {
    stopBatch()
    void load()
  })
  let movedAt = -Infinity
  watch(rows, (now, before) => {
    if (before.some(({ id }, index) => now[index]?.id !== id)) movedAt = performance.now()
    ticked.value = ticked.value?.filter(id => now.some(record => record.id === id))
  })

  onReturn(refreshRendered)

  const { save } = useSave(async (recordIds: (Id | string)[], optType: Decision, record?: Approval) => {
    const kind = record && findKind(record.code)
    const reply = await whileSaving(decideApprovals({ recordIds, optType })).catch(reason => {
      // Names the application in the error, because the list may already show another application in the same place.
      throw kind ? { ...reason, message: `${reason.message}（${describeApplication(record, kind)}）` } : reason
    })
    if (reply.code === 'SUCCESS') showDecision(reply.message, record)
    return reply
  })

  const decide = (record: Approval, decision: Decision) => performance.now() - movedAt > settlingTime && save([record.id], decision, record)

  /** Decides on the ticked approvals after a confirmation. Skips those on which colleagues have decided meanwhile, and tells the user. */
  async function decideTicked(decision: Decision) {
    const ids = ticked.value ?? []
    if (!ids.length) return message.error('请至少勾选一个进行操作')
    const action = decision === 'audit' ? '同意' : '拒绝'
    if (!(await confirm({ content: `确认${action}已选的${ids.length}条申请吗？`, confirmText: action }))) return
    const left = ids.filter(id => rows.value.some(record => record.id === id))
    const others = ids.length - left.length
    if (!left.length) message.error('已选的申请已由同事处理')
    else if (!(await save(left.map(String), decision))) return
    else if (others) message.showToast({ title: `已${action}${left.length}条，另外${others}条已由同事处理` })
    stopBatch()
  }

  return { filter, waiting, isWaiting, rows, state, failure, refresh, loadMore, ticked, stopBatch, decide, decideTicked }
}
