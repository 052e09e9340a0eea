import { ref } from 'vue'
import { getCustomerDetail, updateCustomer } from '@/core/calls/customers'
import type { Customer } from '@/core/records/customer'
import { trackChoices } from '@/core/merge-changes'
import { contentOf } from '@/core/request/content-of'
import { message } from '@/core/services'
import { useSave } from '@/kit/requests/use-save'
import { whileSaving } from '@/kit/requests/while-loading'
import { phases, phaseTree, replacePhases } from '../shared/phases'

/** Returns a customer's phases (`codes`), and the state of the picker in which the user changes them. Changes are saved immediately. */
export function usePhases({ id, viTags = [] }: Customer) {
  const codes = ref<readonly string[]>(viTags)
  let findTouched = trackChoices(viTags)
  const tree = ref(phaseTree(codes.value))
  const isChoosing = ref(false)

  async function sendPhases(chosen: readonly string[]) {
    // Loads the customer's tags first, because the server replaces all of them. Only the phases that the user has changed are replaced.
    const touched = findTouched(chosen)
    const tags = contentOf(await getCustomerDetail({ id })).tags ?? []
    const current = tags.map(({ code }) => code)
    const wanted = phases.map(({ code }) => code).filter(code => (touched.has(code) ? chosen : current).includes(code))
    contentOf(await updateCustomer({ customerIds: [id], tags: replacePhases(tags, wanted) }))
    codes.value = wanted
    findTouched = trackChoices(wanted)
    return true
  }
  const { save } = useSave((chosen: readonly string[]) => whileSaving(sendPhases(chosen)))

  function openPicker() {
    tree.value = phaseTree(codes.value)
    isChoosing.value = true
  }
  async function savePhases(chosen: string[]) {
    if (!(await save(chosen))) return
    isChoosing.value = false
    message.showToast({ title: '操作成功!', icon: 'success' })
  }
  return { codes, tree, isChoosing, openPicker, savePhases }
}
