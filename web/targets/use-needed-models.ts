import { computed } from 'vue'
import type { MetadataModel } from '@/core/metadata/models'
import { useModels } from '@/core/metadata/use-model'
import { metadata } from '@/core/services'
import { useLatest } from '@/kit/requests/use-latest'

/**
 * Loads the parts of the configuration that a page reads with `useModel`. When `loading` has ended, `failure` is the error message if one
 * of them is still missing, otherwise empty.
 */
export function useNeededModels(models: readonly MetadataModel[]) {
  const { answer, failure, loading, load } = useLatest(() => metadata.get(models))
  void load()
  const available = useModels(models)
  const isMissing = (model: MetadataModel) => !answer.value?.[model] && !(available.value[model] as unknown[]).length
  return { loading, failure: computed(() => (!loading.value && models.some(isMissing) ? failure.value || '加载失败' : '')), reload: load }
}
