import { TurboModuleRegistry, type TurboModule } from 'react-native';

interface SourceCode extends TurboModule {
  getConstants(): { scriptURL?: string };
}

/** The name or address of the machine whose bundler gave the app its script. None where the script came with the app. */
export function scriptMachine(): string | undefined {
  const address = TurboModuleRegistry.get<SourceCode>('SourceCode')?.getConstants().scriptURL ?? '';
  return /^https?:\/\/(\[[^\]]+\]|[^/:]+)/.exec(address)?.[1];
}
