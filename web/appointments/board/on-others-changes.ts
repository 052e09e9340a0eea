import { onScopeDispose } from 'vue'
import { metadata } from '@/core/services'
import { bus } from '@/runtime/bus'

/** Colleagues may have changed the book. What she does herself is loaded with its success; chats are none of its business. */
export function onOthersChanges(hear: () => unknown) {
  const stop = bus.on('socket-event', ({ ext }) => {
    if (!ext?.wechatHistory && ext?.createUser?.id !== metadata.getMuser().id) void hear()
  })
  onScopeDispose(stop)
}
