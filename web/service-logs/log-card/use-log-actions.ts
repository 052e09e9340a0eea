import { confirm } from '@/core/back/modal'
import { setLogTop, setServiceLogVisibility, updateServiceLog } from '@/core/calls/service-logs'
import type { ServiceLog } from '@/core/records/service-log'
import { message } from '@/core/services'
import type { Reply } from '@/core/wire'
import { useSave } from '@/kit/cures/use-save'
import { whileLoading } from '@/kit/cures/while-loading'
import { isHidden, writeHidden } from '../hidden'

/** Actions on a log without opening it. Each returns the changed fields, or `undefined` if nothing was changed. */
export function useLogActions() {
  const { save } = useSave((send: () => Promise<Reply<null>>) => whileLoading(send()))

  return {
    async hide(log: ServiceLog): Promise<Partial<ServiceLog> | undefined> {
      const now = writeHidden(!isHidden(log))
      if (await save(() => setServiceLogVisibility({ id: log.id, ...now }))) return now
    },
    async pin({ id, isTop }: ServiceLog): Promise<Partial<ServiceLog> | undefined> {
      const goesUp = isTop !== 'Y'
      if (!(await save(() => setLogTop({ optType: goesUp ? 'TOP' : 'UN_TOP' }, id)))) return
      message.showToast({ title: '操作成功' })
      return { isTop: goesUp ? 'Y' : 'N' }
    },
    async remove({ id }: ServiceLog): Promise<Partial<ServiceLog> | undefined> {
      if (!(await confirm({ title: '确认删除', content: '删除后不可恢复，确认删除吗？', confirmText: '确定' }))) return
      if (await save(() => updateServiceLog({ id, status: 'DELETED' }))) return { status: 'DELETED' }
    },
  }
}
