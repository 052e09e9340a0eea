import { ref, shallowRef } from 'vue'
import { confirm } from '@/runtime/confirm'
import { updateCustomerCard, updateProperty } from '@/core/calls/assets'
import { readTexts } from '@/core/json'
import { can } from '@/core/metadata/permissions'
import type { CustomerCard, CustomerProperty } from '@/core/records/assets'
import type { CustomerDetail } from '@/core/records/customer'
import type { Reply } from '@/core/wire'
import { useSave } from '@/kit/requests/use-save'
import { whileLoading } from '@/kit/requests/while-loading'
import { untilReplaced } from '../until-replaced'

interface Action {
  text: string
  key: () => unknown
}

/** Menus of a customer's cards and assets: editing remarks, restoring cards, and the change history. */
export function useAssetActions(customer: () => CustomerDetail) {
  const { save } = useSave(
    (send: () => Promise<Reply>) => whileLoading(send()),
    () => whileLoading(untilReplaced(customer)),
  )

  const actions = shallowRef<Action[]>([])
  const showActions = ref(false)
  function openMenu(offered: (Action | false)[]) {
    actions.value = offered.filter(action => !!action)
    showActions.value = true
  }

  const remark = shallowRef({ text: '', save: (_text: string): unknown => false })
  const editsRemark = ref(false)
  /** Returns the menu entry that edits the remark of a card or asset. `send` saves it. */
  const remarkAction = ({ remark: texts }: CustomerCard | CustomerProperty, send: (remark: string[]) => Promise<Reply>): Action => ({
    text: '编辑备注',
    key() {
      remark.value = { text: readTexts(texts).join(''), save: text => save(() => send([text.trim()])) }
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
          ? { text: '恢复会员卡', key: () => restoreCard(card) }
          : remarkAction(card, texts => updateCustomerCard({ id: card.id, remark: texts })),
      ]),
    openAssetMenu: (asset: CustomerProperty) =>
      openMenu([
        {
          text: asset.isDeposit === 'Y' ? '寄存记录' : '消耗记录',
          key() {
            history.value = asset
            showHistory.value = true
          },
        },
        can('editPackageRemarks') && remarkAction(asset, texts => updateProperty({ id: asset.id, remark: texts, optType: 'editRemark' })),
      ]),
  }
}
