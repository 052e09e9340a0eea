import type { Reply } from '@/core/wire'
import { useDraft } from './use-draft'
import { useSave } from './use-save'

interface Form<Draft, Content> {
  /** Makes the record the visitor begins with. */
  start: () => Draft
  send: (draft: Draft) => Promise<Reply<Content>>
  /** Closes the page or sheet the form stands on; the reply is there when the form was saved. */
  close: (reply?: Reply<Content>) => unknown
}

/**
 * A form that closes when the server has taken it, keeps what was typed when it hasn't, and asks before it drops input.
 * On a page that is all; a sheet also hands `leave` to whatever closes it: `@update:show="leave"`, its own "取消".
 */
export function useForm<Draft extends object, Content>({ start, send, close }: Form<Draft, Content>) {
  const { draft, isChanged, keep, restart, mayLeave } = useDraft(start, (): boolean => saving.value)
  const { save, saving } = useSave(
    () => send(draft.value),
    reply => {
      keep()
      return close(reply)
    },
  )

  async function leave() {
    if (await mayLeave()) await close()
  }

  return { draft, isChanged, restart, save, saving, leave }
}
