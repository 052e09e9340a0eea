import { computed, watch } from 'vue'
import { confirm } from '@/core/back/modal'
import { createEventFlow, getEventDetail, updateEvent, updateEventFlow } from '@/core/calls/events'
import { can } from '@/core/metadata/permissions'
import type { EventFollowUp } from '@/core/records/event'
import { contentOf } from '@/core/request/content-of'
import { ignoreNotFound } from '@/core/request/ignore-not-found'
import { message } from '@/core/services'
import type { Id } from '@/core/wire'
import { useLatest } from '@/kit/cures/use-latest'
import { useSave } from '@/kit/cures/use-save'
import type { Note } from '@/salon/note-editor/note'

interface Options {
  eventId: () => Id
  shopId: () => Id | undefined
  changed: () => void
  /** The event is no longer what was opened: deleted, or to be done again. */
  closed: () => void
}

/** One event: its records are written, changed and deleted here, and it is finished or taken back. */
export function useEvent({ eventId, shopId, changed, closed }: Options) {
  const { answer: event, failure, loading, load } = useLatest((id: Id) => getEventDetail(id).then(contentOf))
  watch(eventId, id => void load(id), { immediate: true })

  async function reload() {
    changed()
    await load(eventId())
  }

  const { save: write } = useSave(
    ({ content, imgs }: Note, finishes: boolean) =>
      createEventFlow({ shopId: shopId() ?? event.value?.shopId, eventId: eventId(), content, imgs, isFinished: finishes ? 'Y' : 'N' }),
    reload,
  )
  const { save: change } = useSave(
    ({ id }: EventFollowUp, { content, imgs }: Note, status: EventFollowUp['status'] = 'NORMAL') =>
      updateEventFlow({ id, status, content, imgs }),
    reload,
  )
  const { save: move } = useSave(
    (status: 'NORMAL' | 'DELETED') =>
      updateEvent({ id: eventId(), status, eventStatus: 'UNFINISHED' }).then(reply => (status === 'DELETED' ? ignoreNotFound(reply) : reply)),
    reply => {
      message.showToast({ title: reply.message || '操作成功', icon: 'success' })
      changed()
      closed()
    },
  )

  /** An event needn't be told of at length: without a text it is finished all the same, after a question. */
  async function finish(note: Note) {
    if (note.content.trim()) return write(note, true)
    if (!(await confirm({ title: '提示', content: '是否确认完成该事件？' }))) return false
    return write({ ...note, content: '已完成事件跟进' }, true)
  }

  const lost = '删除后不可恢复，确认删除吗？'
  return {
    event, failure, loading,
    reload: () => load(eventId()),
    flow: computed(() => (event.value?.eventFlow ?? []).filter(({ status }) => status !== 'DELETED')),
    isOpen: computed(() => event.value?.eventStatus === 'UNFINISHED'),
    mayRevert: computed(() => event.value?.eventStatus === 'FINISHED' && can('reopenEvents')),
    mayDelete: computed(() => !!event.value && can('deleteEvents')),
    write: (note: Note) => write(note, false),
    change,
    finish,
    async drop(record: EventFollowUp) {
      if (await confirm({ title: '确认删除', content: lost })) await change(record, record, 'DELETED')
    },
    async revert() {
      const content = '修改后，此事件的状态会变更为待完成，确认修改吗？'
      if (await confirm({ title: '确认修改', content })) await move(event.value!.status)
    },
    async remove() {
      if (await confirm({ title: '确认删除', content: lost })) await move('DELETED')
    },
  }
}
