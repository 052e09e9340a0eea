import type { Permission } from '@/core/metadata/permissions'
import { isAdviser, leadsShops, overseesStaff } from '@/core/metadata/roles'
import type { FreePage } from '@/core/router/pages'
import type { ManagerRole } from '@/core/records/staff'

interface MenuEntry {
  text: string
  permission?: Permission
  isFor?: (role: ManagerRole | '') => boolean
  opens?: FreePage
  /** The message if no customer is selected. Only operations on several customers have it. */
  needs?: string
}

/** The entries that the "…" menus of the customer pages can have, and who may use them. Each page passes its entries as `offers`. */
const menuEntries = {
  todo: { text: '新增待办事项', needs: '请选择要新增待办事项的顾客！' },
  audit: { text: '工作审计', isFor: overseesStaff, opens: 'auditTodo' },
  invalid: { text: '设为无效客', permission: 'setCustomersInvalid', isFor: role => !isAdviser(role), needs: '请选择要设为无效客的顾客！' },
  staff: { text: '顾客分配', permission: 'assignCustomersToStaff', isFor: overseesStaff, needs: '请选择要分配的顾客！' },
  tags: { text: '设置标签', permission: 'setCustomerTags', needs: '请选择要设置标签的顾客！' },
  classes: { text: '设置会员分类', permission: 'setCustomerClasses', needs: '请选择要设置会员分类的顾客！' },
  grade: { text: '设置会员等级', permission: 'setCustomerGrades', needs: '请选择要设置会员等级的顾客！' },
  add: { text: '新增顾客' },
  invitation: { text: '邀客管理', opens: 'invitation' },
  comments: { text: '顾客服务评价', isFor: leadsShops, opens: 'memberComment' },
  contact: { text: '联系客服' },
} satisfies Record<string, MenuEntry>

export type ListAction = keyof typeof menuEntries
export type BatchAction = 'todo' | 'invalid' | 'staff' | 'tags' | 'classes' | 'grade'

export const getEntry = (action: ListAction): MenuEntry => menuEntries[action]
export const isBatch = (action: ListAction): action is BatchAction => !!getEntry(action).needs
