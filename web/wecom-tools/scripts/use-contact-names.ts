import { computed } from 'vue'
import { getExternalContact } from '@/core/calls/wecom'
import { contentOf } from '@/core/request/content-of'
import { session } from '@/core/services'
import { useLatest } from '@/kit/requests/use-latest'
import { findOpenedChat } from '../beside-chat/opened-chat'

/** Loads the nickname and the remark of the contact whose chat is beside the page, to insert them into a text. */
export function useContactNames() {
  const { answer: chat, failure, load } = useLatest(async () => ({ opened: await findOpenedChat() }))
  const { answer: contact, load: loadContact } = useLatest((userId: string) => getExternalContact({ userId }).then(contentOf))
  async function loadNames() {
    const opened = (await load())?.opened
    if (opened?.kind === 'contact') await loadContact(opened.id)
  }
  void loadNames()

  const names = computed(() => {
    const followers = contact.value?.respBody?.follow_user ?? []
    const remark = followers.find(({ userid }) => userid === session.wecomUserId())?.remark
    return [
      { label: '插入用户昵称', name: contact.value?.name ?? '' },
      { label: '插入备注名', name: remark ?? '' },
    ].filter(({ name }) => name)
  })
  /** The reason why messages can't be sent from this page; empty if they can. */
  const problem = computed(() => failure.value || (chat.value && !chat.value.opened ? '请从顾客聊天的侧边栏进入后再发送' : ''))

  return { names, problem, loadNames }
}
