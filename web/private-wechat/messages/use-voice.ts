import { onBeforeUnmount, ref } from 'vue'
import { message } from '@/core/services'
import { toWechatFile } from '../text/pictures'
import type { Row } from './message-store'

/** Plays voice messages, one at a time: a tap while one plays stops it. */
export function useVoice() {
  const playing = ref<Row['key']>()
  let player: HTMLAudioElement | undefined
  let timer: ReturnType<typeof setTimeout> | undefined

  function stop() {
    clearTimeout(timer)
    player?.pause()
    player = undefined
    playing.value = undefined
  }

  function toggle({ key, message: { content, msgDuration = 0 } }: Row) {
    if (playing.value !== undefined) return stop()
    const address = toWechatFile(content)
    if (!address) return message.error('语音已过期，播放失败')
    const voice = (player = new Audio(address))
    playing.value = key
    const isCurrent = () => player === voice
    // On a slow connection, playing takes longer than the message.
    const end = () => (voice.ended ? stop() : voice.addEventListener('ended', () => isCurrent() && stop()))
    voice.play().then(() => isCurrent() && (timer = setTimeout(end, msgDuration)), () => {
      if (!isCurrent()) return
      stop()
      message.error('语音已过期，播放失败')
    })
  }

  onBeforeUnmount(stop)
  return { playing, toggle }
}
