import { getCurrentScope, onScopeDispose, ref, watch, type Ref } from 'vue'
import { confirm } from '@/runtime/confirm'
import { copyOf } from '@/core/format/values'
import { mergeChanges } from '@/core/merge-changes'
import { message } from '@/core/services'
import type { Reply } from '@/core/wire'
import { hideToast, type ModalOptions } from '@/runtime/dialogs'
import { useBack, useUnsavedInput } from '@/runtime/back'
import { focusFaultyField } from '@/runtime/layer-focus'
import { useSave } from './use-save'

interface Form<Draft, Result> {
  /**
   * Returns the initial input, usually from the stored record. If the record changes while the form is open, the form shows its new values,
   * except in fields that the user has changed.
   */
  start: () => Draft
  /**
   * Loads the current record from the server before each save. Needed for requests that replace the whole record, so that they keep
   * colleagues' changes.
   */
  latest?: () => Promise<Draft>
  /** Returns an error message if the input isn't valid. The message is shown, and nothing is sent. */
  validate?: (draft: Draft) => string | false | undefined
  /**
   * Saves the input and returns what `send` of `useSave` returns. If the user discards the form before the input has been saved, `signal`
   * is aborted; check `signal` before each further request.
   *
   * To create a record, wrap the request in `whileSaving`, so that nothing can be typed until the form closes.
   */
  send: (sent: Draft, signal: AbortSignal) => Promise<Result>
  onSaved?: (result: Exclude<Result, false>, sent: Draft) => unknown
  /**
   * Closes the form. Called after a save, unless something was typed meanwhile, and when the user leaves. Without it, the form
   * stays open.
   */
  close?: () => unknown
  leaveQuestion?: ModalOptions
}

export const usualQuestion = { content: '你修改的内容还未保存，确认离开吗？', confirmText: '离开' }

/**
 * A form that keeps its input until the server has accepted it, and asks before unsaved input is discarded, whichever way the
 * user leaves the page. What is typed while the form is being saved remains unsaved.
 *
 *     const { draft, save, saving, leave } = useForm({
 *       start: () => ({ remark: customer.remark }),
 *       validate: ({ remark }) => !remark && '请输入备注',
 *       send: ({ remark }) => updateCustomer({ customerIds: [customer.id], remark }),
 *       close: () => (show.value = false),
 *     })
 *
 * A sheet passes `leave` to whatever closes it: `@update:show="leave"`. A page needs nothing more.
 */
export function useForm<Draft extends object, Result extends Reply | boolean>(form: Form<Draft, Result>) {
  const { start, latest, validate, send, onSaved, close, leaveQuestion = usualQuestion } = form
  const draft = ref() as Ref<Draft>
  /** The last saved input as JSON. Until something is saved, the initial input. */
  let saved = ''
  /** The input that was sent last, updated with colleagues' changes. `undefined` when the server has answered. */
  let pending: Draft | undefined
  const isChanged = () => JSON.stringify(draft.value) !== saved
  let question: ReturnType<typeof confirm> | undefined

  /**
   * Marks input as saved, by default the current input. The user can then leave without a question, and a question that is already open
   * closes.
   */
  function markSaved(input = draft.value) {
    saved = JSON.stringify(input)
    pending = undefined
    if (!isChanged()) question?.close()
  }

  /** Replaces the input by the current result of `start`, without asking whether to discard unsaved input. */
  function restart() {
    draft.value = start()
    markSaved()
  }
  restart()

  let sent: Draft
  let sending: AbortController | undefined
  /** Updates the form to a newer version of the stored record. The user's changes are kept. */
  function updateForm(record: Draft) {
    const before = JSON.parse(saved) as Draft
    const merge = (input: Draft) => mergeChanges(before, input, record)
    const sent = pending && merge(pending)
    // Also keeps the user's value of a field that was sent and then changed back.
    draft.value = pending ? mergeChanges(pending, draft.value, merge(draft.value)) : merge(draft.value)
    saved = JSON.stringify(record)
    pending = sent
    // During a save, the question stays open, because only the server's response shows whether the input was saved.
    if (!saving.value && !isChanged()) question?.close()
  }
  watch(
    () => JSON.stringify(start()),
    () => updateForm(start()),
  )

  const { save: submit, saving } = useSave(
    async () => {
      const { signal } = (sending = new AbortController())
      if (latest) {
        const discarded = new Promise<undefined>(resolve => signal.addEventListener('abort', () => resolve(undefined)))
        const stored = await Promise.race([latest(), discarded])
        if (stored) updateForm(stored)
      }
      // Waits if the user is being asked whether to discard the input, because discarded input must not be sent.
      if (question) await question
      // The user has discarded the form while the record was loading.
      if (signal.aborted) return false as Result
      sent = copyOf(draft.value)
      pending = copyOf(sent)
      const result = await send(sent, signal)
      if (typeof result === 'object' && result.code !== 'SUCCESS') pending = undefined
      return result
    },
    async result => {
      const { signal } = sending!
      // The user has discarded the form while it was being saved, and may already see something else on the page.
      if (signal.aborted) return
      markSaved(pending)
      await onSaved?.(result, sent)
      if (!signal.aborted && !isChanged()) await close?.()
    },
  )

  /**
   * Saves the input, and returns whether that was successful. After a success, calls `onSaved` and, if nothing was typed meanwhile,
   * `close`. After an error, shows why and keeps the input. If the input isn't valid, shows why, focuses the field, and sends nothing.
   */
  async function save() {
    const problem = validate?.(draft.value)
    if (problem) {
      message.error(problem)
      focusFaultyField(problem)
      return false
    }
    const isSaved = await submit()
    // Closes the question whether to leave, if it is open, because it may say that the input is still being saved.
    question?.close()
    return isSaved
  }

  /**
   * Returns whether the form may close. If there is unsaved input or a running save, first asks whether to discard the input. If the user
   * agrees, a running save sends no further requests, but the server may already have stored the input. The caller then closes the form or,
   * to keep it open, calls `restart`, because `draft` still contains the input.
   */
  async function confirmLeave(dialog = leaveQuestion) {
    if (isChanged() || (saving.value && !sending?.signal.aborted)) {
      // An earlier message, such as an error, would cover the question.
      hideToast()
      question = confirm(saving.value && pending ? { ...dialog, content: '正在保存，离开后不一定会保存，确认离开吗？' } : dialog)
      const isConfirmed = await question
      question = undefined
      if (!isConfirmed) return false
    }
    if (saving.value) message.hideLoading()
    sending?.abort()
    markSaved()
    return true
  }
  useBack(
    async () => (await confirmLeave()) && 'next',
    () => true,
  )
  useUnsavedInput(isChanged)
  if (getCurrentScope()) onScopeDispose(() => sending?.abort())

  async function leave() {
    if (await confirmLeave()) await close?.()
  }

  return { draft, isChanged, markSaved, restart, save, saving, confirmLeave, leave }
}
