import { computed, watch } from 'vue'
import { confirm } from '@/runtime/confirm'
import { createEventFlow, getEventDetail, updateEvent, updateEventFlow } from '@/core/calls/events'
import { can } from '@/core/metadata/permissions'
import type { EventFollowUp } from '@/core/records/event'
import { contentOf } from '@/core/request/content-of'
import { ignoreNotFound } from '@/core/request/ignore-not-found'
import { message } from '@/core/services'
import type { Id } from '@/core/wire'
import { useLatest } from '@/kit/requests/use-latest'
import { useSave } from '@/kit/requests/use-save'
import { rememberPlace } from '@/runtime/layers'
import type { Note } from '@/core/records/note'

interface Options {
  eventId: () => Id
  shopId: () => Id | undefined
  /** Called after the event was deleted or set back to unfinished. */
  onClose: () => void
}

export function useEvent({ eventId, shopId, onClose }: Options) {
  const { answer: event, failure, loading, load } = useLatest((id: Id) => getEventDetail(id).then(contentOf), { of: 'event' })
  watch(eventId, id => void load(id), { immediate: true })

  const { save: sendNewRecord } = useSave(({ content, imgs }: Note, isFinished: boolean) =>
    createEventFlow({
      shopId: shopId() ?? event.value?.shopId,
      eventId: eventId(),
      content,
      imgs,
      isFinished: isFinished ? 'Y' : 'N',
    }),
  )
  const { save: sendRecord } = useSave(({ id }: EventFollowUp, { content, imgs }: Note, status: EventFollowUp['status'] = 'NORMAL') =>
    updateEventFlow({ id, status, content, imgs }),
  )
  let isPlaceOpen = () => true
  const { save: updateStatus } = useSave(
    async (status: 'NORMAL' | 'DELETED') => {
      isPlaceOpen = rememberPlace()
      const reply = await updateEvent({ id: eventId(), status, eventStatus: 'UNFINISHED' })
      return status === 'DELETED' ? ignoreNotFound(reply) : reply
    },
    reply => {
      // Does nothing if the user has closed the event, because `onClose` could then close another event.
      if (!isPlaceOpen()) return
      message.showToast({ title: reply.message || '操作成功', icon: 'success' })
      onClose()
    },
  )

  /**
   * Shows a message when a change has been saved, and returns whether it was saved. Shows nothing if the user has left the editor or the
   * event meanwhile, because the message would seem to be about the event that is open by then.
   */
  async function reportSuccess(title: string, saving: Promise<boolean>, signal?: AbortSignal) {
    const isPlaceOpen = rememberPlace()
    const isSaved = await saving
    if (isSaved && isPlaceOpen() && !signal?.aborted) message.showToast({ title, icon: 'success' })
    return isSaved
  }

  const deletionWarning = '删除后不可恢复，确认删除吗？'
  return {
    event,
    failure,
    loading,
    reload: () => load(eventId()),
    records: computed(() => (event.value?.eventFlow ?? []).filter(({ status }) => status !== 'DELETED')),
    isUnfinished: computed(() => event.value?.eventStatus === 'UNFINISHED'),
    canReopen: computed(() => event.value?.eventStatus === 'FINISHED' && can('reopenEvents')),
    canRemove: computed(() => !!event.value && can('deleteEvents')),
    addRecord: (note: Note, signal: AbortSignal) => reportSuccess('保存成功', sendNewRecord(note, false), signal),
    updateRecord: (record: EventFollowUp, note: Note, signal: AbortSignal) => reportSuccess('保存成功', sendRecord(record, note), signal),
    async finish(note: Note, signal: AbortSignal) {
      const isEmpty = !note.content.trim()
      if (isEmpty && !(await confirm({ title: '提示', content: '是否确认完成该事件？' }))) return false
      return reportSuccess('事件已完成', sendNewRecord(isEmpty ? { ...note, content: '已完成事件跟进' } : note, true), signal)
    },
    async removeRecord(record: EventFollowUp) {
      if (await confirm({ title: '确认删除', content: deletionWarning }))
        await reportSuccess('删除成功', sendRecord(record, record, 'DELETED'))
    },
    async reopen() {
      const content = '修改后，此事件的状态会变更为待完成，确认修改吗？'
      if (await confirm({ title: '确认修改', content })) await updateStatus(event.value!.status)
    },
    async remove() {
      if (await confirm({ title: '确认删除', content: deletionWarning })) await updateStatus('DELETED')
    },
  }
}
