import { onBeforeUnmount, reactive } from 'vue'
import { failureText } from '@/core/format/failure-text'
import { wait } from '@/runtime/wait'
import type { ChosenPicture } from './choose-picture'

interface Steps {
  send: (picture: ChosenPicture, signal: AbortSignal) => Promise<string>
  /** Called with the paths of uploaded pictures, or with an empty list after a failure. */
  onUploaded: (paths: string[]) => void
}

/** Uploads pictures, and describes the progress in `run` for `upload-progress`. `retry` uploads the pictures again that have failed. */
export function useUploadRun({ send, onUploaded }: Steps) {
  const run = reactive({ open: false, total: 0, done: 0, percent: 0, failure: '', reason: '' })
  let failed: ChosenPicture[] = []
  let wasOneByOne = false
  let currentController = new AbortController()
  let timer: ReturnType<typeof setInterval> | undefined

  const percentOf = (done: number) => Math.round((done / run.total) * 100)

  /** Increases the shown percentage a little, because the progress within a picture is unknown. */
  function estimateProgress() {
    if (run.percent < percentOf(run.done + 1) - 2) run.percent++
  }

  async function uploadOne(picture: ChosenPicture, { signal }: AbortController) {
    try {
      const path = await send(picture, signal)
      if (signal.aborted) return []
      run.percent = percentOf(++run.done)
      return [path]
    } catch (reason) {
      if (signal.aborted) return []
      run.reason = failureText(reason, '')
      failed.push(picture)
      return []
    }
  }

  function showFailures() {
    clearInterval(timer)
    if (failed.length) run.failure = `已上传${run.done}张图片，${failed.length}张图片上传失败，请重新上传`
  }

  /**
   * Uploads pictures at the same time or, with `oneByOne`, one after another. Passes the paths of the uploaded pictures to `onUploaded`:
   * after each picture or, with `oneByOne`, all at the end.
   */
  async function upload(pictures: ChosenPicture[], oneByOne: boolean) {
    if (!pictures.length) return
    const controller = (currentController = new AbortController())
    wasOneByOne = oneByOne
    failed = []
    Object.assign(run, { open: true, total: pictures.length, done: 0, percent: 0, failure: '', reason: '' })
    clearInterval(timer)
    timer = setInterval(estimateProgress, 100)

    if (!oneByOne) {
      await Promise.all(pictures.map(async picture => onUploaded(await uploadOne(picture, controller))))
      if (!controller.signal.aborted) showFailures()
    } else {
      const arrived: string[] = []
      for (const picture of pictures) if (!controller.signal.aborted) arrived.push(...(await uploadOne(picture, controller)))
      onUploaded(arrived)
      if (!controller.signal.aborted) {
        showFailures()
        // Leaves the full progress bar visible for a moment.
        if (!failed.length) await wait(200)
      }
    }
    if (controller === currentController && !failed.length) run.open = false
  }

  const retry = () => upload(failed, wasOneByOne)

  /** Stops the upload and closes the dialog. Pictures that are already uploaded are kept. */
  function close() {
    currentController.abort()
    clearInterval(timer)
    run.open = false
  }
  onBeforeUnmount(close)

  return { run, upload, retry, close }
}
