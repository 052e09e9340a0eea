import { ref, shallowRef } from 'vue'
import { confirm } from '@/runtime/confirm'
import { updateCustomerCard, updateProperty } from '@/core/calls/assets'
import { getCustomerDetail } from '@/core/calls/customers'
import { readTexts } from '@/core/json'
import { can } from '@/core/metadata/permissions'
import type { CustomerCard, CustomerProperty } from '@/core/records/assets'
import type { CustomerDetail } from '@/core/records/customer'
import { contentOf } from '@/core/request/content-of'
import type { Id, Reply } from '@/core/wire'
import type { ActionCommand } from '@/kit/action-sheet/entries'
import { showFailure } from '@/kit/requests/show-failure'
import { whileSaving } from '@/kit/requests/while-loading'
import { useRemarkCheck } from '@/salon/note-editor/remark-check'
import { useCustomerChange } from '../overview/use-customer-change'

/** The card or asset whose remark the user edits. */
interface Edited {
  kind: 'cards' | 'propertys'
  id: Id
  /** The remark as it was when the menu was opened. */
  opened: string
  send: (remark: string[]) => Promise<Reply>
}

/** Menus of a customer's cards and assets: editing remarks, restoring cards, and the change history. */
export function useAssetActions(customer: () => CustomerDetail) {
  const { send: save } = useCustomerChange(customer)

  const actions = shallowRef<ActionCommand[]>([])
  const showActions = ref(false)
  function openMenu(offered: (ActionCommand | false)[]) {
    actions.value = offered.filter(action => !!action)
    showActions.value = true
  }

  const remark = shallowRef({ text: '', save: (_text: string, _signal: AbortSignal): unknown => false })
  const editsRemark = ref(false)
  const mayReplaceRemark = useRemarkCheck()
  async function saveRemark({ kind, id, opened, send }: Edited, text: string, signal: AbortSignal) {
    const query = { id: customer().id, statusList: 'NORMAL,DELETE_CUSTOMER' }
    const latest = await showFailure(whileSaving(getCustomerDetail(query).then(contentOf)))
    if (!latest || signal.aborted) return false
    const assets: readonly (CustomerCard | CustomerProperty)[] = latest[kind] ?? []
    const stored = readTexts(assets.find(each => each.id === id)?.remark).join('')
    const typed = text.trim()
    return (await mayReplaceRemark({ id, opened, typed, stored })) && !signal.aborted && save(() => send([typed]))
  }
  /**
   * Returns the menu entry that opens the editor for a remark. `send` only has to send the new remark to the server: the editor shows
   * errors, and asks the user before a colleague's remark is replaced.
   */
  const remarkAction = (
    kind: Edited['kind'],
    { id, remark: texts }: CustomerCard | CustomerProperty,
    send: Edited['send'],
  ): ActionCommand => ({
    text: '编辑备注',
    run() {
      const opened = readTexts(texts).join('')
      remark.value = { text: opened, save: (text, signal) => saveRemark({ kind, id, opened, send }, text, signal) }
      editsRemark.value = true
    },
  })

  const history = shallowRef<CustomerProperty>()
  const showHistory = ref(false)

  async function restoreCard({ id }: CustomerCard) {
    if (await confirm({ title: '确认恢复', content: '确认恢复会员卡吗？' })) await save(() => updateCustomerCard({ id, status: 'NORMAL' }))
  }

  return {
    actions,
    showActions,
    remark,
    editsRemark,
    history,
    showHistory,
    openCardMenu: (card: CustomerCard) =>
      openMenu([
        card.status === 'DELETED'
          ? { text: '恢复会员卡', run: () => restoreCard(card) }
          : remarkAction('cards', card, remark => updateCustomerCard({ id: card.id, remark })),
      ]),
    openAssetMenu: (asset: CustomerProperty) =>
      openMenu([
        {
          text: asset.isDeposit === 'Y' ? '寄存记录' : '消耗记录',
          run() {
            history.value = asset
            showHistory.value = true
          },
        },
        can('editPackageRemarks')
          && remarkAction('propertys', asset, remark => updateProperty({ id: asset.id, remark, optType: 'editRemark' })),
      ]),
  }
}
