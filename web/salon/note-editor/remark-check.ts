import { usePageConfirm } from '@/runtime/confirm'
import type { Id } from '@/core/wire'

interface ChangedRemark {
  id: Id
  /** The remark that the user saw before typing. */
  opened: string
  typed: string
  /** The remark that the server has now. */
  stored: string
}

/**
 * Returns a function that asks the user before a typed remark replaces a colleague's newer one, which may be a warning, for example about
 * an allergy.
 */
export function useRemarkCheck() {
  const confirm = usePageConfirm()
  /** The remarks that the user saved last, by the record's id. The server may have them although the responses were lost. */
  const sent = new Map<Id, string>()
  return async ({ id, opened, typed, stored }: ChangedRemark) => {
    const isReplaceable = stored === opened || stored === sent.get(id) || typed.includes(stored)
    const question = {
      title: '备注已被同事修改',
      content: `现在的备注是“${stored}”，确认替换吗？`,
      confirmText: '替换',
      cancelText: '继续编辑',
    }
    if (!isReplaceable && !(await confirm(question))) return false
    sent.set(id, typed)
    return true
  }
}
