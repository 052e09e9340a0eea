import { message } from '@/core/services'
import { useCustomerChange } from '../base-info/use-customer-change'

type CustomerSave = ReturnType<typeof useCustomerChange>['save']

/** Saves changed fields of a customer and confirms it with a toast, because the layer for editing stays open. */
export function useFieldSave(customer: Parameters<typeof useCustomerChange>[0]): CustomerSave {
  const { save } = useCustomerChange(customer)
  return async fields => {
    const isSaved = await save(fields)
    if (isSaved) message.showToast({ title: '保存成功', icon: 'success' })
    return isSaved
  }
}
