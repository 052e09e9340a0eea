import { onBeforeUnmount, onMounted, reactive, ref, shallowRef, type Ref } from 'vue'
import { failureText } from '@/core/format/failure-text'
import { fetchPicture, toImageUrl } from '@/core/images'
import { message } from '@/core/services'
import type { Id } from '@/core/wire'
import { loadPicture } from '@/runtime/scale-picture'
import { whileLoading } from '../requests/while-loading'
import { uploadPicture } from '../image-uploader/upload-picture'
import type { Scene } from './scene'
import { colors, type Pen } from './tools'

const load = async (path: string) => loadPicture(await fetchPicture(toImageUrl(path)))

interface Pictures {
  picture: string
  original: string
  shopId: Id
  address?: string
}

/** The element of the picture, and the canvas in it. */
interface Places {
  box: Ref<HTMLElement | undefined>
  canvas: Ref<HTMLDivElement | undefined>
}

/** Opens a picture to draw on, restores the original, and uploads the result. */
export function useAnnotation({ picture, original, shopId, address }: Pictures, { box, canvas }: Places) {
  const pen = reactive<Pen>({ tool: 'pencil', size: 2, color: colors[0]! })
  const scene = shallowRef<Scene>()
  const state = ref<'loading' | 'open' | 'failed'>('loading')
  let closed = false

  async function open() {
    state.value = 'loading'
    try {
      const [{ createScene }, image] = await Promise.all([import('./scene'), load(picture)])
      if (closed) return
      scene.value = createScene(canvas.value!, image, box.value!, pen)
      state.value = 'open'
    } catch {
      state.value = 'failed'
    }
  }
  onMounted(open)
  onBeforeUnmount(() => {
    closed = true
    scene.value?.close()
  })

  async function reset() {
    try {
      scene.value?.reset(await load(original))
    } catch {
      message.showToast({ title: '图片加载失败', icon: 'error' })
    }
  }

  /** Resolves with the path of the new picture, or with `undefined` if the upload failed. */
  async function save() {
    if (!scene.value) return
    try {
      const sent = scene.value.toPicture().then(picture => uploadPicture(picture, { shopId, module: 'customer', address }))
      return await whileLoading(sent)
    } catch (reason) {
      message.showToast({ title: failureText(reason, '图片上传失败'), icon: 'error' })
    }
  }

  return { pen, scene, state, open, reset, save }
}
