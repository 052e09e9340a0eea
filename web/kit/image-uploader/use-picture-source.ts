import { ref } from 'vue'
import { nativeImagePicker } from '@/core/phone/plugin'
import { isApp } from '@/core/phone/is-app'
import { message } from '@/core/services'
import { pickPictures } from './pick-pictures'
import type { ChosenPicture } from './choose-picture'

interface SourceOptions {
  sourceType: string
  /** Whether pictures keep their size. By default, the phone app scales them down, except photos that are taken through `openSource`. */
  keepsSize?: boolean
}

interface Listeners {
  getFreePlaces: () => number
  upload: (pictures: ChosenPicture[], oneByOne: boolean) => Promise<void>
  onCancel: () => void
  onSourceChosen: () => void
}

const sources = ['从相册中选择', '拍照']

/**
 * Lets the user choose pictures, and uploads them. Some phones first need a choice between album and camera: `choosePictures`
 * then opens a sheet (`sheetOpen`), which passes its choice to `openSource`.
 */
export function usePictureSource(sourceOptions: SourceOptions, { getFreePlaces, upload, onCancel, onSourceChosen }: Listeners) {
  const sheetOpen = ref(false)
  const uploadOne = (picture: string) => void upload([picture], true)

  async function pickAndUploadFiles() {
    const count = getFreePlaces()
    const files = await pickPictures({ count })
    if (!files.length) return onCancel()
    await upload(files.slice(0, count), false)
    if (files.length > count) message.error(`本次最多添加${count}张，多选的图片未上传`)
  }

  /** Lets the user choose pictures, and uploads them. Except in a browser, resolves before the user has chosen. */
  async function choosePictures() {
    if (window.imagePicker) sheetOpen.value = true
    else if (isApp()) {
      const { sourceType, keepsSize } = sourceOptions
      nativeImagePicker({ sourceType, imgSize: keepsSize ? [0] : [750, 750] }, uploadOne)
    } else await pickAndUploadFiles()
  }

  /**
   * Opens the album or the camera, and uploads the pictures. `place` is the index of the chosen source in `sources`, or -1 if the user has
   * closed the sheet.
   */
  function openSource(place: number) {
    if (place < 0) return
    onSourceChosen()
    if (place === 1) return nativeImagePicker({ sourceType: 'camera', imgSize: [0] }, uploadOne)
    const options = { maximumImagesCount: getFreePlaces(), ...(!sourceOptions.keepsSize && { width: 800 }), outputType: 1 as const }
    window.imagePicker?.getPictures(
      pictures => void upload(pictures ?? [], true),
      () => undefined,
      options,
    )
  }

  return { sources, sheetOpen, choosePictures, openSource }
}
