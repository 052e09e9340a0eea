import { confirm } from '@/runtime/confirm'
import { setLogTop, setServiceLogVisibility, updateServiceLog } from '@/core/calls/service-logs'
import type { ServiceLog } from '@/core/records/service-log'
import { message } from '@/core/services'
import type { Reply } from '@/core/wire'
import { useSave } from '@/kit/requests/use-save'
import { whileSaving } from '@/kit/requests/while-loading'
import { isHidden, writeHidden } from '../hidden'
import type { LogAction } from './log-permissions'

/** Returns the entries of a log's menu. The other actions have buttons on the card. */
export const logMenu = ({ isTop }: ServiceLog): { key: LogAction; text: string }[] => [
  { key: 'edit', text: '编辑' },
  { key: 'remove', text: '删除' },
  { key: 'pin', text: isTop === 'Y' ? '取消置顶' : '置顶' },
]

/** Returns actions that change a log without opening it. Each resolves with whether the log was changed, and shows why if that fails. */
export function useLogActions() {
  const { save } = useSave((send: () => Promise<Reply<null>>) => whileSaving(send()))

  return {
    async toggleHidden(log: ServiceLog) {
      const hidden = !isHidden(log)
      const isChanged = await save(() => setServiceLogVisibility({ id: log.id, ...writeHidden(hidden) }))
      if (isChanged) message.showToast({ title: hidden ? '已隐藏该日志' : '已取消隐藏' })
      return isChanged
    },
    async togglePinned({ id, isTop }: ServiceLog) {
      const isChanged = await save(() => setLogTop({ optType: isTop === 'Y' ? 'UN_TOP' : 'TOP' }, id))
      if (isChanged) message.showToast({ title: '操作成功' })
      return isChanged
    },
    async remove({ id }: ServiceLog) {
      const isConfirmed = await confirm({ title: '确认删除', content: '删除后不可恢复，确认删除吗？', confirmText: '确定' })
      return isConfirmed && save(() => updateServiceLog({ id, status: 'DELETED' }))
    },
  }
}
