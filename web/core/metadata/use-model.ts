import { toRef, type Ref } from 'vue'
import { metadata } from '../services'
import type { ModelRecords } from './configuration'
import type { MetadataModel } from './models'

/**
 * The records of a model of the merchant's configuration: `useModel('cardType').value`. They are loaded on first use;
 * until then the value is an empty list, or `undefined` for a model that is a single record. Works anywhere, also in
 * functions that computed values call. `metadata.get` is for code that has to wait for the records.
 */
export const useModel = <Model extends MetadataModel>(model: Model): Readonly<Ref<ModelRecords<Model>>> =>
  toRef(() => metadata.read(model))

/** Several models at once, as a record: `useModels(['service', 'goods']).value.service`. */
export const useModels = <Model extends MetadataModel>(models: readonly Model[]) =>
  toRef(() => Object.fromEntries(models.map(model => [model, metadata.read(model)])) as { [Name in Model]: ModelRecords<Name> })
