import { onBeforeUnmount, ref } from 'vue'
import { message } from '@/core/services'
import { toWechatFile } from '../wechat-file'
import type { Row } from './message-store'

/** Plays voice messages, one at a time. A tap on any voice message stops the one that is playing. */
export function useVoice() {
  const playing = ref<Row['key']>()
  let player: HTMLAudioElement | undefined
  let timer: ReturnType<typeof setTimeout> | undefined

  function stopPlaying() {
    clearTimeout(timer)
    player?.pause()
    player = undefined
    playing.value = undefined
  }

  function togglePlaying({ key, message: { content, msgDuration = 0 } }: Row) {
    if (playing.value !== undefined) return stopPlaying()
    const address = toWechatFile(content)
    if (!address) return message.error('语音已过期，播放失败')
    const voice = (player = new Audio(address))
    playing.value = key
    const isCurrent = () => player === voice
    // Waits for the end of the sound, because playing takes longer than `msgDuration` if the connection is slow.
    const end = () => (voice.ended ? stopPlaying() : voice.addEventListener('ended', () => isCurrent() && stopPlaying()))
    voice.play().then(
      () => {
        if (isCurrent()) timer = setTimeout(end, msgDuration)
      },
      () => {
        if (!isCurrent()) return
        stopPlaying()
        message.error('语音已过期，播放失败')
      },
    )
  }

  onBeforeUnmount(stopPlaying)
  return { playing, togglePlaying }
}
