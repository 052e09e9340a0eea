import { ref } from 'vue'
import { nativeImagePicker } from '@/core/phone/plugin'
import { isApp } from '@/core/phone/is-app'
import { message } from '@/core/services'
import { pickPictures } from '@/runtime/pick-pictures'
import type { ChosenPicture } from './choose-picture'

interface Wishes {
  sourceType: string
  imgSize: [width: number, height: number]
}

interface Steps {
  /** How many pictures can be added. */
  free: () => number
  upload: (pictures: ChosenPicture[], oneByOne: boolean) => Promise<void>
  /** The user has cancelled. */
  cancelled: () => void
  /** The user has chosen between camera and album. */
  chosen: () => void
}

const sources = ['从相册中选择', '拍照']

/** Lets the user choose pictures: with the phone app's album and camera, or with the browser's file dialog. */
export function usePictureSource(wishes: Wishes, { free, upload, cancelled, chosen }: Steps) {
  const sheetOpen = ref(false)
  const uploadOne = (picture: string) => void upload([picture], true)

  async function pickFiles() {
    const count = free()
    const files = await pickPictures({ count })
    if (!files.length) return cancelled()
    await upload(files.slice(0, count), false)
    if (files.length > count) message.error(`本次最多添加${count}张，多选的图片未上传`)
  }

  async function add() {
    if (window.imagePicker) sheetOpen.value = true
    else if (isApp()) nativeImagePicker(wishes, uploadOne)
    else await pickFiles()
  }

  function pickFrom(place: number) {
    if (place < 0) return
    chosen()
    if (place === 1) return nativeImagePicker({ sourceType: 'camera', imgSize: [0] }, uploadOne)
    const options = { maximumImagesCount: free(), width: 800, outputType: 1 as const }
    window.imagePicker?.getPictures(pictures => void upload(pictures ?? [], true), () => undefined, options)
  }

  return { sources, sheetOpen, add, pickFrom }
}
