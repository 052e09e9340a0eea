import { onBeforeUnmount, reactive } from 'vue'
import { failureText } from '@/core/format/failure-text'
import type { ChosenPicture } from './choose-picture'

interface Steps {
  /** Keeps one picture on the server and answers with its path. */
  send: (picture: ChosenPicture, signal: AbortSignal) => Promise<string>
  /** Takes over the paths of pictures that have arrived, none when one has failed. */
  take: (paths: string[]) => void
}

const wait = (time: number) => new Promise(resolve => setTimeout(resolve, time))

/** Pictures on their way up: how far they are, what went wrong, and sending the failed ones again. */
export function useUploadRun({ send, take }: Steps) {
  const run = reactive({ open: false, total: 0, done: 0, percent: 0, failure: '', reason: '' })
  let failed: ChosenPicture[] = []
  let inTurn = false
  let stopper = new AbortController()
  let timer: ReturnType<typeof setInterval> | undefined

  const share = (done: number) => Math.round((done / run.total) * 100)

  /** Nobody tells how much of a picture has gone; the figure moves on while one is on its way. */
  function creep() {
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

  /** Pictures of the phone app go one after the other and are taken over together; files each by itself. */
  async function upload(pictures: ChosenPicture[], oneByOne: boolean) {
    if (!pictures.length) return
    const mine = (stopper = new AbortController())
    inTurn = oneByOne
    failed = []
    Object.assign(run, { open: true, total: pictures.length, done: 0, percent: 0, failure: '', reason: '' })
    clearInterval(timer)
    timer = setInterval(creep, 100)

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

  /** Ends the run; what has arrived stays. */
  function close() {
    stopper.abort()
    clearInterval(timer)
    run.open = false
  }
  onBeforeUnmount(close)

  return { run, upload, retry, close }
}
