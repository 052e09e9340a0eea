import { usePageConfirm } from '@/runtime/confirm'

interface ChangedRemark {
  /** The remark that the user saw before typing. */
  opened: string
  typed: string
  /** The remark that the server has now. */
  stored: string
}

/**
 * Returns a function that asks before a typed remark replaces a colleague's new one, because that may be a warning, for example about
 * an allergy. It doesn't ask if the typed remark contains the colleague's. It resolves with whether the remark may be saved.
 */
export function useRemarkCheck() {
  const confirm = usePageConfirm()
  return async ({ opened, typed, stored }: ChangedRemark) =>
    stored === opened
    || typed.includes(stored)
    || confirm({
      title: '备注已被同事修改',
      content: `现在的备注是“${stored}”，确认替换吗？`,
      confirmText: '替换',
      cancelText: '继续编辑',
    })
}
