import { toRef, type Ref } from 'vue'
import { metadata } from '../services'
import type { ModelRecords } from './configuration'
import type { MetadataModel } from './models'

/**
 * Returns the records of a model in the merchant's configuration: `useModel('cardType').value`. They are loaded on
 * first use. Until then the value is an empty list, or `undefined` for a model that is a single record. To wait for the
 * records, use `metadata.get`.
 */
export const useModel = <Model extends MetadataModel>(model: Model): Readonly<Ref<ModelRecords<Model>>> => toRef(() => metadata.read(model))

/** Returns several models as a record: `useModels(['service', 'goods']).value.service`. */
export const useModels = <Model extends MetadataModel>(models: readonly Model[]) =>
  toRef(() => Object.fromEntries(models.map(model => [model, metadata.read(model)])) as { [Name in Model]: ModelRecords<Name> })
