import { onBeforeUnmount, onMounted, reactive, ref, shallowRef, type Ref } from 'vue'
import { failureText } from '@/core/format/failure-text'
import { fetchPicture, toImageUrl } from '@/core/images'
import { message } from '@/core/services'
import type { Id } from '@/core/wire'
import { loadPicture } from '../image-uploader/scale-picture'
import { whileLoading } from '../requests/while-loading'
import { uploadPicture } from '../image-uploader/upload-picture'
import type { Scene } from './scene'
import { colors, type Pen } from './tools'

const loadImage = async (path: string) => loadPicture(await fetchPicture(toImageUrl(path)))

interface Pictures {
  picture: string
  original: string
  shopId: Id
  address?: string
}

interface Elements {
  box: Ref<HTMLElement | undefined>
  canvas: Ref<HTMLDivElement | undefined>
}

export function useAnnotation({ picture, original, shopId, address }: Pictures, { box, canvas }: Elements) {
  const pen = reactive<Pen>({ tool: 'pencil', size: 2, color: colors[0]! })
  const scene = shallowRef<Scene>()
  const state = ref<'loading' | 'open' | 'failed'>('loading')
  /** Whether drawings that were saved earlier have been removed. */
  let isCleared = false
  let isClosed = false

  async function openPicture() {
    state.value = 'loading'
    try {
      const [{ createScene }, image] = await Promise.all([import('./scene'), loadImage(picture)])
      if (isClosed) return
      scene.value = createScene(canvas.value!, image, box.value!, pen)
      state.value = 'open'
    } catch {
      state.value = 'failed'
    }
  }
  onMounted(openPicture)
  onBeforeUnmount(() => {
    isClosed = true
    scene.value?.close()
  })

  /** Removes all drawings, even those saved earlier, by showing the original picture. Shows a message if it can't be loaded. */
  async function restoreOriginal() {
    try {
      scene.value?.reset(await loadImage(original))
      isCleared = picture !== original
    } catch {
      message.showToast({ title: '图片加载失败', icon: 'error' })
    }
  }

  /** Uploads the picture with its drawings. Resolves with its path, or with `undefined` if the upload failed. */
  async function save() {
    if (!scene.value) return
    try {
      const sent = scene.value.toPicture().then(picture => uploadPicture(picture, { shopId, module: 'customer', address }))
      return await whileLoading(sent)
    } catch (reason) {
      message.showToast({ title: failureText(reason, '图片上传失败'), icon: 'error' })
    }
  }

  const isChanged = () => isCleared || !!scene.value?.shapeCount.value

  return { pen, scene, state, isChanged, openPicture, restoreOriginal, save }
}
