import { runnerImport } from 'vite'

await runnerImport('./src/entities/store.bench.ts')
