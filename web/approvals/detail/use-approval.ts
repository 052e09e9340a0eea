import { computed, ref } from 'vue'
import { wait } from '@/runtime/wait'
import { decideApprovals, getApproval, getApprovals, getApprovalSettings } from '../calls/approvals'
import { useModel } from '@/core/metadata/use-model'
import type { ApprovalSetting } from '../records/approval'
import { contentOf } from '@/core/request/content-of'
import { useAnswer, useKeptParams, type ParamsOf } from '@/core/router/pages'
import { metadata, router } from '@/core/services'
import type { Id } from '@/core/wire'
import { useLatest } from '@/kit/requests/use-latest'
import { useSave } from '@/kit/requests/use-save'
import { showFailure } from '@/kit/requests/show-failure'
import { usePageOnTop, usePageOpen } from '@/runtime/page'
import { loadNames } from '../kinds/kind'
import { findKind } from '../kinds/kinds'
import { showDecision } from '../show-decision'
import { isPending, type Decision } from '../states'

/** Code of a role whose members approve some operations instead of the usual approvers. */
const specialRole = 'SPR'

/**
 * Milliseconds for which the buttons stay disabled after the next approval has appeared, because a double tap would decide on it
 * unread.
 */
const lockTime = 1000

function findApprovers(code: string, settings: ApprovalSetting[]) {
  const setting = settings.find(each => each.code === code)
  if (setting?.type === 'SHOP' && setting.roleCodes?.includes(specialRole)) {
    return useModel('role').value.find(role => role.code === specialRole)?.userList ?? []
  }
  return useModel('authorityApproval').value.find(each => each.code === code)?.users ?? []
}

/**
 * Loads an approval. `decide` approves or refuses it, and then shows the next approval that waits for the user, or leaves the page if there
 * is none.
 */
export function useApproval({ id, fromType }: ParamsOf<'approveDetail'>) {
  const current = ref(id)
  const keep = useKeptParams<'approveDetail'>()
  const isPageOpen = usePageOpen()
  const isOnTop = usePageOnTop()
  const closePage = useAnswer<'approveDetail'>()
  const { answer, failure, load } = useLatest(
    async (recordId: Id) => {
      const [record, settings] = await Promise.all([
        getApproval({ id: recordId }).then(contentOf),
        getApprovalSettings({}).then(contentOf),
        loadNames(),
      ])
      return { record, settings }
    },
    { of: 'approval' },
  )
  const record = computed(() => answer.value?.record)
  const loadAgain = () => load(current.value)
  void loadAgain()

  const detail = computed(() => record.value && findKind(record.value.code)?.detail(record.value))
  const canDecide = computed(() => {
    if (!answer.value || !isPending(answer.value.record)) return false
    return findApprovers(answer.value.record.code, answer.value.settings).some(user => user.id === metadata.getMuser().id)
  })

  const isFromPush = fromType === 'pushMore'
  const openApprovalList = () => (isFromPush ? router.push({ name: 'approve' }) : router.back())

  /**
   * Shows the next approval that waits for the user, or leaves the page if there is none. If the request fails, the decided approval stays
   * on the page.
   */
  async function showNextApproval() {
    const next = await showFailure(getApprovals({ optType: 'nextOne' }).then(contentOf))
    if (!next || !isPageOpen()) return
    const [following] = next.list
    if (!following) return void (isFromPush && isOnTop() ? router.replace({ name: 'approve' }) : closePage())
    current.value = following.id
    keep({ id: following.id })
    await load(following.id)
    await wait(lockTime)
  }

  const { save: decide, saving } = useSave(async (optType: Decision) => {
    const decided = record.value
    const reply = await decideApprovals({ recordIds: [current.value], optType })
    if (reply.code === 'SUCCESS') showDecision(reply.message, decided)
    return reply
  }, showNextApproval)

  return { record, detail, failure, loadAgain, canDecide, decide, saving, openApprovalList }
}
