import { createCustomerTask, updateCustomer, updateCustomerClassify } from '@/core/calls/customers'
import { trackChoices } from '@/core/merge-changes'
import type { Customer } from '@/core/records/customer'
import type { Id, Reply } from '@/core/wire'
import { chooseTags, type TagNode } from '@/kit/tag-tree/tag-tree'
import { listClassChanges } from '@/salon/customer-classes/class-change'
import { createGradeTree } from '@/salon/customer-classes/grades'
import { loadCustomers } from '@/salon/load-customers'
import type { BatchAction } from '../menu-entries'
import type { MemberListActions } from '../use-member-list-actions'
import type { MemberListState } from '../use-member-list-state'

/** A batch operation for which the user chooses from a tree, such as the tags to set. */
export interface BatchChoice {
  title: string
  /** The message if the user confirms without choosing anything. */
  none: string
  isSingle?: boolean
  /** Returns the tree. Everything that the selected customers have in common is already chosen. */
  tree: () => TagNode[]
  send: (codes: string[], customerIds: Id[]) => Promise<Reply>
}

/** Returns the batch operations for which the user chooses from a tree, by their keys. The others are in `batch-change.vue`. */
export function batchChoices(
  { scheme, tags, classes, shopId }: MemberListState,
  { sharedTags, sharedClasses }: MemberListActions,
): Partial<Record<BatchAction, BatchChoice>> {
  let findTouchedTags = trackChoices([])
  let findTouchedClasses = trackChoices([])

  /**
   * Returns the tags to save for the customers: those that the user has added, and those that all customers have now and the user hasn't
   * removed. Other tags that only some of the customers have aren't included, because the server keeps them. Loads the customers' tags
   * again, because a colleague may have changed them.
   */
  async function mergeTagChoice(chosenCodes: string[], customerIds: Id[]): Promise<Customer['tags']> {
    const offered = tags.value.flatMap(({ children = [] }) => children.map(({ key }) => key))
    const known = scheme.value!.tag
    const touched = findTouchedTags(chosenCodes)
    const current = (await loadCustomers(customerIds)).map(customer => customer.tags ?? [])
    const changed = offered.filter(code => touched.has(String(code)))
    const kept =
      current[0]?.filter(({ code }) => !changed.includes(code) && current.every(each => each.some(tag => tag.code === code))) ?? []
    const added = known.flatMap(({ code = '', name }) => (changed.includes(code) && chosenCodes.includes(code) ? { code, name } : []))
    return [...kept, ...added]
  }

  return {
    tags: {
      title: '设置标签',
      none: '请选择一个标签！',
      tree() {
        findTouchedTags = trackChoices(sharedTags.value)
        return chooseTags(tags.value, sharedTags.value, 'code')
      },
      send: async (codes, customerIds) => updateCustomer({ customerIds, tags: await mergeTagChoice(codes, customerIds) }),
    },
    classes: {
      title: '设置会员分类',
      none: '请先选择会员分类',
      isSingle: true,
      tree() {
        findTouchedClasses = trackChoices(sharedClasses.value)
        return chooseTags(classes.value, sharedClasses.value, 'code')
      },
      send: (codes, customerIds) =>
        updateCustomerClassify({
          customerIds,
          classifys: listClassChanges(classes.value, findTouchedClasses(codes), codes),
          classifyTypeCodes: scheme.value!.classifyType.flatMap(({ code }) => code ?? []),
        }),
    },
    grade: {
      title: '设置会员等级',
      none: '请先选择会员权益等级！',
      isSingle: true,
      tree: () => createGradeTree(),
      send: ([gradeNo = ''], customerIds) =>
        createCustomerTask({ optType: 'UPDATE_GRADE_BATCH', customerIds, gradeNo, shopId: shopId.value }),
    },
  }
}
