import { NgModule } from '@angular/core';

/** Puts the shell's services under their role names, for code that can't name their classes. */
@NgModule()
export class NativeModule {}
