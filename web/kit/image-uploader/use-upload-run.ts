import { onBeforeUnmount, reactive } from 'vue'
import { failureText } from '@/core/format/failure-text'
import type { ChosenPicture } from './choose-picture'

interface Steps {
  /** Uploads one picture and resolves with its path. */
  send: (picture: ChosenPicture, signal: AbortSignal) => Promise<string>
  /** Gets the paths of the uploaded pictures; an empty list if one failed. */
  take: (paths: string[]) => void
}

const wait = (time: number) => new Promise(resolve => setTimeout(resolve, time))

/** Uploads pictures, with progress, errors and another attempt for those that failed. */
export function useUploadRun({ send, take }: Steps) {
  const run = reactive({ open: false, total: 0, done: 0, percent: 0, failure: '', reason: '' })
  let failed: ChosenPicture[] = []
  let inTurn = false
  let stopper = new AbortController()
  let timer: ReturnType<typeof setInterval> | undefined

  const share = (done: number) => Math.round((done / run.total) * 100)

  /** The progress within a picture is unknown, so the percentage is estimated. */
  function estimateProgress() {
    if (run.percent < share(run.done + 1) - 2) run.percent++
  }

  async function attempt(picture: ChosenPicture, { signal }: AbortController) {
    try {
      const path = await send(picture, signal)
      if (signal.aborted) return []
      run.percent = share(++run.done)
      return [path]
    } catch (reason) {
      if (signal.aborted) return []
      run.reason = failureText(reason, '')
      failed.push(picture)
      return []
    }
  }

  function settle() {
    clearInterval(timer)
    if (failed.length) run.failure = `已上传${run.done}张图片，${failed.length}张图片上传失败，请重新上传`
  }

  /** Pictures from the phone app are uploaded one by one and added together; files are added one by one. */
  async function upload(pictures: ChosenPicture[], oneByOne: boolean) {
    if (!pictures.length) return
    const mine = (stopper = new AbortController())
    inTurn = oneByOne
    failed = []
    Object.assign(run, { open: true, total: pictures.length, done: 0, percent: 0, failure: '', reason: '' })
    clearInterval(timer)
    timer = setInterval(estimateProgress, 100)

    if (!oneByOne) {
      await Promise.all(pictures.map(async picture => take(await attempt(picture, mine))))
      if (!mine.signal.aborted) settle()
    } else {
      const arrived: string[] = []
      for (const picture of pictures) if (!mine.signal.aborted) arrived.push(...(await attempt(picture, mine)))
      if (!mine.signal.aborted) {
        settle()
        await wait(failed.length ? 1200 : 200)
      }
      take(arrived)
    }
    if (mine === stopper && !failed.length) run.open = false
  }

  const retry = () => upload(failed, inTurn)

  /** Stops the upload; uploaded pictures are kept. */
  function close() {
    stopper.abort()
    clearInterval(timer)
    run.open = false
  }
  onBeforeUnmount(close)

  return { run, upload, retry, close }
}
